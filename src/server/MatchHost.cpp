#include "server/MatchHost.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>
#include <ranges>

#include "definitions/BaseDataFacade.h"
#include "definitions/ConfigurationOfServer.h"
#include "definitions/EnemySettings.h"
#include "foundation/LogManager.h"
#include "match/TimersService.h"
#include "match/level/BaseMatchScenario.h"
#include "match/level/Match.h"
#include "match/level/MatchResults.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "scenarios/bots/BotEntity.h"
#include "server/GameServer.h"

namespace kelpo {
namespace {

// Clients beyond these limits are disconnected. Honest ones send up to 7 events at once, and none is refused.
constexpr std::size_t MaxEventsAtOnce = 30;
constexpr int MaxRefusedEvents = 50;

PlayerStrengthParameters StrengthOf(std::ranges::range auto&& players, int level) {
  int weapons = 0, backpacks = 0;
  for (const UserProfileEntry& player : players) {
    const InventorySlotEntry& slots = *player.InventorySlot;
    const auto levelOf = [&](int item) { return player.Inventories.ValueOr(item, {}).Level; };
    weapons += levelOf(slots.WeaponStandard) + levelOf(slots.WeaponUltimate);
    backpacks += levelOf(slots.Backpack);
  }
  PlayerStrengthParameters strength;
  strength.Initialize(weapons, backpacks, BaseDataFacade::Instance().EnemySettingsDefs[level]);
  return strength;
}

MatchResultDto ToDto(const PlayerScores& scores) {
  return {.ProfileId = scores.Profile->NetId->Id,
          .Place = scores.Place,
          .Experience = scores.Experience,
          .Score = scores.Score,
          .ScoreKelpos = scores.ScoreKelpos,
          .ScoreZombieKills = scores.ScoreZombieKills,
          .ScoreKillAssists = scores.ScoreKillAssists,
          .TransferredKelpos = scores.TransferredKelpos,
          .ZombiesKilled = scores.ZombiesKilled,
          .KillAssists = scores.KillAssists,
          .Rating = scores.Rating};
}

MatchResultsResponse ToMessage(const MatchResults& results) {
  MatchResultsResponse message;
  message.Results = Empty;
  for (const PlayerScores* scores : *results.PlayerResults) message.Results.push_back(ToDto(*scores));
  return message;
}

}  // namespace

MatchHost::MatchHost(GameServer& server, std::span<const UserProfileEntry> players, int level)
    : _server(server), _level(level), _announced(server.Clock.Now()), _session(_world, server.Clock) {
  for (const UserProfileEntry& account : players) _seats.push_back({account});
}

void MatchHost::Build() {
  _world.LoopProvider.Init(std::chrono::milliseconds(GlobalConfiguration::Shared().FpsDelta()));
  _world.Container.Create<TimersService>();
  _match = &_world.Container.Create<Match>([this](Match& match) {
    match.LocationId = _level;
    match.PlayerStrengthParameters = StrengthOf(std::views::transform(_seats, &Seat::Account), _level);
  });
  // No event may follow the results. The match would now destroy everything in it, one by one. That takes
  // several ticks' time, and is useless, as the whole world is freed soon.
  _match->OnMatchFinished
      .Subscribe([this](MatchResults* results) {
        _session.StopProcessing();
        _results = ToMessage(*results);
        _match->Node->IsBeingDestroyed = true;
      })
      .AddTo(_subscriptions);
  for (Seat& seat : _seats) {
    seat.Player = &JoinMatch(_world.Container, seat.Account);
    if (seat.IsBot()) BotEntity::TakeOver(*seat.Player, BotMaker::SkillAt(seat.Account.Level));
  }
}

std::string MatchHost::ToString() const {
  std::vector<std::string> players;
  for (const Seat& seat : _seats) {
    if (!seat.IsBot()) players.push_back(fmt::format("{} ({})", seat.Account.Id, seat.Account.Name));
  }
  return fmt::format("match of players {} in level {}", fmt::join(players, ", "), Level());
}

bool MatchHost::Has(std::int64_t player) const {
  return std::ranges::any_of(_seats,
                             [&](const Seat& seat) { return seat.Account.Id == player && seat.Stays(); });
}

std::vector<std::int64_t> MatchHost::Players() const {
  std::vector<std::int64_t> players;
  for (const Seat& seat : _seats) {
    if (!seat.IsBot()) players.push_back(seat.Account.Id);
  }
  return players;
}

MatchHost::Seat* MatchHost::SeatOf(std::int64_t player) {
  const auto seat = std::ranges::find(_seats, player, [](const Seat& it) { return it.Account.Id; });
  return seat == _seats.end() ? nullptr : &*seat;
}

void MatchHost::QueueInput(PlayerSession& client, const ReadyMsg& input) {
  Seat& seat = *SeatOf(client.UserId());
  if (input.NetControllersEvents.size() > MaxEventsAtOnce || seat.Refused > MaxRefusedEvents)
    throw BadClient("too many or invalid events in a match");
  seat.IsModerator = client.IsModerator();
  if (seat.Client == Seat::HasState) {
    seat.Inputs.Add(input.NetControllersEvents);
  } else {
    seat.Client = Seat::AwaitsState;
  }
}

void MatchHost::SendAwaitedState(Seat& seat) {
  if (seat.Client != Seat::AwaitsState) return;
  seat.Client = Seat::HasState;
  seat.Inputs.Clear();
  seat.Player->Profile->State = ProfileState::Connected;
  // The client starts with full clips, too.
  for (BaseWeapon* weapon : *seat.Player->Profile->Weapons) weapon->InitClip();
  StateMsg state = _session.GetState(_world.Domain.GetOrCreateNetPlayer(seat.Id()));
  _server.Send(seat.Account.Id, state);
}

void MatchHost::OnPlayerAway(std::int64_t player) {
  Seat* seat = SeatOf(player);
  if (seat == nullptr) return;
  const bool wasInMatch = std::exchange(seat->Client, Seat::IsAway) == Seat::HasState;
  if (wasInMatch && !IsOver()) seat->Player->Profile->State = ProfileState::NotInGame;
}

void MatchHost::GiveUp(std::int64_t player) {
  Seat* seat = SeatOf(player);
  if (seat == nullptr) return;
  OnPlayerAway(player);
  seat->Client = Seat::HasGivenUp;  // the next tick ends the match if nobody else stays
}

void MatchHost::End() {
  if (IsOver()) return;
  _session.StopProcessing();
  QuitPvPRoom message;
  message.Reason = QuitPvPRoomReason::PvPLogicError;
  for (const Seat& seat : _seats) {
    PlayerSession* client = seat.Stays() ? _server.Find(seat.Account.Id) : nullptr;
    if (client == nullptr) continue;
    if (seat.Client != Seat::IsAway) client->Send(message);
    if (client->Room.Code() == RoomTypeCode::MatchMaking) client->Room.ReturnToMenu();
  }
}

bool MatchHost::Finish() {
  const bool isPlayed = !IsOver() && _match != nullptr && _match->State == MatchState::InProgress;
  if (isPlayed) {
    _match->Scenario->Finish();
  } else {
    End();
  }
  return DeliverResults();
}

bool MatchHost::HaveAllGivenUp() const {
  return std::ranges::none_of(_seats, &Seat::Stays) &&
         std::ranges::count(_seats, Seat::HasGivenUp, &Seat::Client) > 0;  // or else there are only bots
}

bool MatchHost::HasBegun() const { return _match != nullptr && _match->State != MatchState::Waiting; }

void MatchHost::SkipTicks(int count) {
  for (Seat& seat : _seats) seat.Inputs.SkipTicks(count);
}

void MatchHost::Tick(int ticksBehind) {
  if (HaveAllGivenUp()) return End();
  StartWhenReady();  // first, or the last player would read for a tick that others are missing
  for (Seat& seat : _seats) {
    SendAwaitedState(seat);
    ApplyInputs(seat, ticksBehind);
  }
  if (!HasBegun() && !HasConnectedPlayer()) return;  // all of them are still loading
  ++_world.CurrentFrameId;
  _world.LoopProvider.Update();
  if (IsOver()) return;
  // The session only logs an error in the match. One at the start or end of play would leave it without an
  // end.
  if (_match->State == MatchState::InProgress &&
      (!_match->Scenario->IsActive || _match->Scenario->IsFinished))
    throw std::runtime_error("The match would never end");
  SendEvents();
}

void MatchHost::Announce() {
  _announced = _server.Clock.Now();
  StartMatchResponse message;
  message.Descriptor = "";
  for (const Seat& seat : _seats) {
    if (seat.Stays()) _server.Send(seat.Account.Id, message);
  }
}

bool MatchHost::DeliverResults() {
  if (!_results) return false;
  const auto results = std::make_shared<MatchResultsResponse>(*std::exchange(_results, std::nullopt));
  for (const Seat& seat : _seats) {
    if (seat.Stays()) Pay(seat, results);
  }
  return true;
}

// This match may be gone when the reward is stored.
void MatchHost::Pay(const Seat& seat, std::shared_ptr<MatchResultsResponse> results) {
  const std::int64_t player = seat.Account.Id;
  const auto result = std::ranges::find(results->Results, seat.Id().Id, &MatchResultDto::ProfileId);
  const auto reward = [own = *result](UserProfileEntry& profile) { Economy::Reward(profile, own); };
  const auto sendResults = [&server = _server, player, results, wasHere = seat.Client == Seat::HasState](
                               ProfileStore::Outcome, const ProfileStore::Account*) {
    PlayerSession* client = server.Find(player);
    if (client == nullptr) return;
    const bool isInNextMatch = server.Matches.FindByPlayer(player) != nullptr;
    if (wasHere && client->Room.Code() == RoomTypeCode::PVP && !isInNextMatch) {
      client->Send(*results);
    } else {
      client->SendProfile();
    }
  };
  _server.ChangeProfile(player, reward, sendResults, ProfileStore::IfDiskIsFull::RetryLater);
}

void MatchHost::StartWhenReady() {
  if (HasBegun()) return;
  const auto waited = _server.Clock.Now() - _announced;
  const bool isLate = waited >= std::chrono::seconds(GlobalConfiguration::Server().WaitPlayersTimeSeconds);
  const auto isReady = [](const Seat& seat) { return !seat.Stays() || seat.Client != Seat::IsAway; };
  if (isLate || std::ranges::all_of(_seats, isReady)) _match->StartMatch();
}

void MatchHost::ApplyInputs(Seat& seat, int ticksBehind) {
  // The bullets of players who have left fly on: they move with the steps of their player.
  if (!seat.IsBot() && seat.Client != Seat::HasState) _session.ApplyEventsFromClient({}, seat.Id().Id);
  for (const List<Bytes>& input : seat.Inputs.Take(ticksBehind))
    seat.Refused += _session.ApplyEventsFromClient(input, seat.Id().Id, seat.IsModerator);
}

void MatchHost::SendEvents() {
  std::map<int, EventsMsg> news;  // by LastSentEventIdx, which most players share
  for (const Seat& seat : _seats) {
    if (seat.Client != Seat::HasState) continue;
    NetPlayer& player = _world.Domain.GetOrCreateNetPlayer(seat.Id());
    const auto [known, isNew] = news.try_emplace(player.LastSentEventIdx);
    if (isNew) {
      known->second.Events = _session.GetEventsForNetPlayer(player);
    } else {
      player.LastSentEventIdx = _world.Dispatcher.Log.LastEventNumber;
    }
    _server.Send(seat.Account.Id, known->second);
  }
}

}  // namespace kelpo
