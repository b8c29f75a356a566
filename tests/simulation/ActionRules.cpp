#include "simulation/ActionRules.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "entities/World.h"
#include "match/TimersService.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/WeaponClipController.h"

namespace kelpo {
namespace {

constexpr int MaxSkipped = 1;  // one can be lost when two interruptions follow each other
// Until something surprises the game, both sides have exactly the same position. Only two details can differ,
// by less than this in a tick. Running backwards is slower, and the game may not know that the player does:
// it depends on their last round, and on their aim before a blow that begins together with a new life. And
// other moving bodies on the server let obstacles push the player once more.
constexpr float LongestFirstCorrection = 0.1f;
// After a correction, the game goes on at the server's position, which it receives rounded. Obstacles push
// players away by 0.03 at a time, and around corners: there, less than a hundredth decides where a player
// goes until the next correction arrives. Seldom, that takes so long that they are far apart, so one is
// allowed.
constexpr float LongestCorrection = 1;

TimeSpan TimeOf(const World& world) { return world.Domain.Get<TimersService>()->GameNow(); }

// What others do to the player, and the walls that they build.
std::vector<const void*> EffectsOn(const Player& player, const World& world) {
  std::vector<const void*> effects;
  for (const auto* effect : *player.StatusEffectHolder->StatusEffects) effects.push_back(effect);
  for (const auto* wall : world.Domain.All<Wall>()) effects.push_back(wall);
  return effects;
}

bool IsStriking(const Profile& profile) {
  return std::ranges::any_of(*profile.Weapons, [](const BaseWeapon* it) {
    return it->WeaponDef().DelayBeforeShoot >= 1 && it->IsPerformingLongAttack;
  });
}

std::vector<float> EmptyCellsOf(const Profile& profile) {
  std::vector<float> cells;
  for (const BaseWeapon* weapon : *profile.Weapons) {
    const WeaponClipController* const clip = weapon->ClipController.get();
    cells.push_back(clip == nullptr ? 0 : float(clip->CellCount()) - clip->FilledCellsCount());
  }
  return cells;
}

}  // namespace

void ActionRules::OnServerTick(const World& server) {
  _server = &server;
  if (std::exchange(_now, TimeOf(server)) == _now) return;
  ReadLog(server);
  for (const Player* player : server.Domain.All<Player>()) {
    Participant& participant = _participants[player->Profile->NetId->Id];
    NoteSurprises(*player, participant);
    CompareTicks(*player, participant);
    CheckPerk(*player, participant);
  }
}

// The server may apply several ticks of a client in one of its own.
void ActionRules::ReadLog(const World& server) {
  std::map<const Entity*, const Player*> owners;
  for (const Player* player : server.Domain.All<Player>()) {
    owners[player] = owners[player->ServerState()] = owners[player->Profile->Input()] = player;
    for (const BaseWeapon* weapon : *player->Profile->Weapons) owners[weapon] = player;
  }
  for (const AnyNetEvent& event : server.Dispatcher.Log.Since(_lastEvent)) {
    _lastEvent = CommonOf(event).Number;
    const auto owner = owners.find(CommonOf(event).Sender);
    if (owner == owners.end()) continue;
    const Player& player = *owner->second;
    Participant& participant = _participants[player.Profile->NetId->Id];
    State& now = participant.Now;
    if (const auto* const signal = std::get_if<SignalNetEvent>(&event)) {
      now.HasShot |= signal->JointInfo->Name == "WeaponUsed";
      if (signal->JointInfo->Name == "ApplyPerk")
        participant.Perk = signal->Arguments.As<std::tuple<std::uint8_t, Vector2>>();
      continue;
    }
    const auto* const change = std::get_if<FieldChangedNetEvent>(&event);
    if (change == nullptr) continue;
    const std::string_view property = change->PropertyJoint->Name;
    const bool isState = owner->first == player.ServerState();
    if (property == "IsPerformingLongAttack") {
      participant.Striking.erase(owner->first);
      if (change->NewValue.As<bool>()) participant.Striking.insert(owner->first);
      now.IsStriking = !participant.Striking.empty();
    }
    // The game learns later that a shot was the last one, and may have begun another.
    if (property == "Ammo" && change->NewValue.As<int>() == 0) participant.Surprised = _now;
    if (property == "Position" && isState) now.Position = change->NewValue.As<Vector2>();
    if (property != "FrameIdx") continue;
    if (!isState) {
      participant.Applied.push_back({now, change->NewValue.As<int>()});
      now.HasShot = false;
    } else if (!participant.Applied.empty()) {
      participant.Applied.back() = {now, change->NewValue.As<int>(), false};
    }
  }
}

void ActionRules::NoteSurprises(const Player& player, Participant& participant) {
  // A life can begin in the tick in which the last one ended.
  const bool isNewLife = std::exchange(participant.Life, player.Incarnation()) != player.Incarnation;
  const bool canAct = !player.CannotAct() && !isNewLife;
  participant.IsFree = std::exchange(participant.CouldAct, canAct) && canAct;
  std::vector<const void*> effects = EffectsOn(player, *_server);
  if (!participant.IsFree) participant.MayClipsDiffer = participant.Position.IsExact = true;
  if (isNewLife) participant.MayClipsDiffer = false;
  if (!participant.IsFree || effects != participant.Effects) participant.Surprised = _now;
  participant.Effects = std::move(effects);
}

void ActionRules::CompareTicks(const Player& player, Participant& participant) {
  std::vector<AppliedTick> ticks = std::exchange(participant.Applied, {});
  if (ticks.empty()) return;
  ticks.back().EmptyCells = EmptyCellsOf(*player.Profile);
  participant.LastApplied = ticks.back().Number;
  for (const AppliedTick& applied : ticks) {
    const auto seen = participant.Seen.find(applied.Number);
    if (seen == participant.Seen.end()) continue;
    const bool isSurprised = seen->second.Known <= participant.Surprised + 200ms;
    if (participant.IsFree) CompareTick({player, participant, seen->second, applied, isSurprised});
    participant.Seen.erase(participant.Seen.begin(), std::next(seen));
  }
}

void ActionRules::CompareTick(const Tick& tick) {
  if (tick.Applied.IsMerged) return CheckSkippedStep(tick);
  CheckPosition(tick);  // may note a surprise, which CheckClip considers
  CheckBlow(tick);
  CheckClip(tick);
}

// After a long interruption, the server can't make up for further delays until the player's next match.
void ActionRules::CheckSkippedStep(const Tick& tick) {
  auto& [areAllowed, count] = tick.Participant.SkippedSteps;
  const int waiting = tick.Participant.Seen.rbegin()->first - tick.Applied.Number;  // ticks of 100 ms
  areAllowed |= waiting >= 10 || _now - tick.Seen.Known >= 1s;
  if (!areAllowed) ++count;
  Expect(tick, count <= MaxSkipped, "the server has skipped steps of a player");
  tick.Participant.Surprised = _now;
  tick.Participant.MayClipsDiffer = true;
}

void ActionRules::CheckPosition(const Tick& tick) {
  auto& [isExact, corrections] = tick.Participant.Position;
  const float distance = Vector2::Distance(tick.Seen.Position, tick.Applied.Position);
  const bool wasExact = std::exchange(isExact, isExact && distance == 0);
  const bool mayDiffer = !wasExact || tick.Seen.Known <= tick.Participant.Surprised;
  Expect(tick, mayDiffer || distance <= LongestFirstCorrection, "the server corrects where a player is");
  if (distance > LongestCorrection) {
    tick.Participant.Surprised = _now;
    if (!tick.IsSurprised) ++corrections;
  }
  Expect(tick, corrections <= 1, "the server has corrected a player's position by more than 1 twice");
}

void ActionRules::CheckBlow(const Tick& tick) {
  bool& mayDiffer = tick.Participant.MayBlowsDiffer;
  if (tick.IsSurprised)
    mayDiffer = true;
  else if (!tick.Seen.IsStriking && !tick.Applied.IsStriking)
    mayDiffer = false;
  Expect(tick, mayDiffer || tick.Seen.IsStriking == tick.Applied.IsStriking,
         "a blow takes another time on the server");
}

void ActionRules::CheckClip(const Tick& tick) {
  const auto& [player, participant, seen, applied, isSurprised] = tick;
  const std::vector<float> full(seen.EmptyCells.size());
  if (seen.Known < participant.Surprised && (seen.HasShot || applied.HasShot))
    participant.MayClipsDiffer = true;
  if (seen.EmptyCells == full && applied.EmptyCells == full) participant.MayClipsDiffer = false;
  if (isSurprised || participant.MayClipsDiffer) return;
  // A slow game begins to aim some ticks later than the server after a surprise.
  const bool maySeeMore = seen.Known <= participant.Surprised + 1s;
  Expect(tick, applied.HasShot || !seen.HasShot || maySeeMore, "the server hasn't made a player's shot");
  Expect(tick, applied.EmptyCells.empty() || seen.EmptyCells == applied.EmptyCells,
         "a player's clip isn't as full as on the server");
}

void ActionRules::Expect(const Tick& tick, bool holds, const std::string& rule) const {
  if (holds) return;
  _complain(rule, fmt::format("player {} with {}, tick {}; made at {}, applied at {}, surprised at {}",
                              tick.Player.Profile->NetId->Id, tick.Player.CurrentWeapon()->WeaponDef().Name,
                              tick.Applied.Number, tick.Seen.Made / 100ms, _now / 100ms,
                              tick.Participant.Surprised / 100ms));
}

// A perk that the player could use begins at once, and where they aimed, unless the player is somewhere else
// on the server because of something that the game didn't know yet.
void ActionRules::CheckPerk(const Player& player, Participant& participant) {
  const auto perk = std::exchange(participant.Perk, std::nullopt);
  if (!perk || !participant.IsFree) return;
  const auto [index, target] = *perk;
  const bool isFarOff = Vector2::Distance(player.CurrentPerkTarget, target) > LongestCorrection;
  if (!(*player.Profile->Perks)[index]->IsReloading() || player.CurrentPerkId != index ||
      (isFarOff && participant.Surprised + 1s < _now))
    _complain("a perk doesn't begin as the player has used it",
              fmt::format("player {}, perk {} at {}", player.Profile->NetId->Id, index, target.ToString()));
}

void ActionRules::OnClientFrame(const World& client) {
  for (const Player* player : client.Domain.All<Player>()) {
    const Profile& own = *player->Profile;
    if (!own.IsCurrent() || player->ClientState == nullptr) continue;
    const int tick = own.Input->FrameIdx;
    Participant& participant = _participants[own.NetId->Id];
    const bool hasReturned = !participant.Seen.empty() && tick < participant.Seen.rbegin()->first;
    if (participant.Client != &client || hasReturned)
      participant = {.Client = &client, .Now = participant.Now, .Surprised = _now};
    const TimeSpan known = TimeOf(client);
    if (!participant.Seen.contains(tick)) {
      const State state{own.Input->ShootWasMade, IsStriking(own), player->ClientState->Position,
                        EmptyCellsOf(own)};
      participant.Seen[tick] = {state, _now, known};
      // While the server pauses, effects last longer than the game can know.
      const auto steps =
          std::ranges::count(participant.Seen, _now, [](const auto& it) { return it.second.Made; });
      if (steps > 3 && !participant.Effects.empty()) participant.Surprised = _now;
    }
    const auto* const original = static_cast<const Profile*>(
        _server->Domain.TryGetById(own.Node->Id, *_server->Domain.GetNetPlayer(0)));
    if (original != nullptr && original->State == ProfileState::Connected)
      CompareAmmo(own, *original, participant, known);
  }
}

// Ammunition must be the same on both sides when both know everything that has happened to it.
void ActionRules::CompareAmmo(const Profile& own, const Profile& original, Participant& participant,
                              TimeSpan known) {
  for (int i = 0; i < own.Weapons->Count(); ++i) {
    const BaseWeapon& weapon = *(*own.Weapons)[i];
    const std::vector rounds{weapon.Ammo(), (*original.Weapons)[i]->Ammo()};
    Ammo& ammo = participant.Ammunition[&weapon];
    if (ammo.Rounds != rounds) ammo = {rounds, _now, own.Input->FrameIdx, _now};
    const bool isKnown = known > ammo.Changed + 1s && participant.LastApplied > ammo.Tick + 10;
    if (!isKnown || rounds[0] == rounds[1]) ammo.WrongSince = _now;
    // A correction may still be on its way.
    if (_now - ammo.WrongSince > 2s)
      _complain("a player sees other ammunition than they have",
                fmt::format("player {}, {}: {}", own.NetId->Id, weapon.WeaponDef().Name,
                            fmt::join(rounds, ", not ")));
  }
}

}  // namespace kelpo
