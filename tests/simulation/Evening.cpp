#include "simulation/Evening.h"

#include <fmt/chrono.h>
#include <fmt/format.h>

#include <algorithm>
#include <regex>
#include <set>
#include <utility>

#include "client/contexts/ChestContext.h"
#include "client/contexts/LocationScheduleContext.h"
#include "client/contexts/UserProfileContext.h"
#include "definitions/ConfigurationOfServer.h"
#include "foundation/ConcurrentRandom.h"
#include "foundation/LogManager.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/level/MatchResults.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "replication/StateForm.h"
#include "server/fixtures/Prepare.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

constexpr TimeSpan LongestWait = 5min;  // for the next results

bool HasDisplay(int seed) { return seed % 4 == 0; }

void RemoveDelays(DefinitionsDto& definitions) {
  definitions.PlayerDef->PlayerSpawnDelayMs = 0;
  for (LevelDef& level : definitions.LevelDefs) {
    for (CollectorInfo& each : level.Collectors) each.TransferPackLoadTimeMs = 0;
  }
  for (EnemySettings& enemies : definitions.EnemySettingsDefs) enemies.WaveDelayInSeconds = 0;
}

// Gives them more health than a match can send.
void MakeEnemiesInvincible(DefinitionsDto& definitions) {
  for (EnemySettings& enemies : definitions.EnemySettingsDefs) {
    if (enemies.Id != TutorialLevel) enemies.BasicEnemyStats->MaxHealth = 5e7f;
  }
}

// The definitions and random numbers of an evening depend only on its seed.
int Prepare(int seed) {
  ClientDisplay::RegisterTypes();
  PrepareServer([seed](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 40;
    if (seed % 3 == 1) RemoveDelays(it);
    if (seed % 5 == 1) MakeEnemiesInvincible(it);
  });
  StateForm::Of(Metatype::Get<Arena>());  // the first call constructs arenas, which draw seeds
  ConcurrentRandom::Instance() = Rnd(seed);
  static int next;
  next = seed * 1000;
  Rnd::DrawSeed = [] { return ++next; };
  return seed;
}

}  // namespace

Evening::Evening(int seed)
    : _chance(Prepare(seed)), _hasDisplay(HasDisplay(seed)), _server(_network, _clock, _chance) {
  _network.Clock = &_clock;
  _clock.Pass(Between({}, 24h * 9));  // so that it is in any arena, and at any time of the day
}

void Evening::Run() {
  const std::size_t players = 2 + _chance.NextBelow(std::size_t(7));
  const DateTime end = Now() + Between(2min, 5min);
  const TimeSpan longestPause = Between(1s, 30s);
  while (Now() < end) {
    if (_people.size() < players) AddPerson();
    Pass(Between({}, longestPause));
    // Often several troubles at nearly the same moment.
    for (int i = _chance.NextBelow(4); i > 0; --i) {
      CauseTrouble();
      if (_chance.NextBelow(3) > 0) Pass(Between({}, 2s));
    }
  }
  CheckCalmEnd();
}

std::string Evening::Faults() const {
  std::string text;
  for (const auto& [rule, fault] : _faults)
    text += fmt::format("- {}: {} ({} times in all)\n", rule, fault.Details, fault.Count);
  return text.empty() ? "" : text + "The last events before the first one:\n" + _lastEvents;
}

std::string Evening::Summary() const {
  return fmt::format("{} players, {} matches, {} troubles; fingerprint {:x}", _people.size(), _matchCount,
                     _troubleCount, _fingerprint);
}

void Evening::AddToFingerprint(std::uint64_t number) { _fingerprint = _fingerprint * 31 + number; }

void Evening::Note(const std::string& event) {
  AddToFingerprint(std::hash<std::string>()(event) + std::uint64_t(Now().time_since_epoch().count()));
  const auto time = std::chrono::floor<std::chrono::milliseconds>(Now().time_since_epoch()) % 24h;
  Info(LogOf<GameServer>(), fmt::format("---- {:%T} {}", time, event));
}

void Evening::Complain(const std::string& rule, const std::string& details) {
  if (++_faults.try_emplace(rule, Fault{details}).first->second.Count > 1 || _faults.size() > 1) return;
  Note("FAULT " + rule);
  std::vector<std::string> lines = _log.Lines();
  std::erase_if(lines, [](const std::string& line) {
    const bool isOurs = line.find(" ---- ") != line.npos;
    return !isOurs && !line.starts_with("Warning") && !line.starts_with("Error");
  });
  for (std::size_t i = lines.size() - std::min(lines.size(), std::size_t(FromEnvironment("EVENTS", 100)));
       i < lines.size(); ++i)
    _lastEvents += lines[i].substr(0, 300) + "\n";
}

// ---- Time

void Evening::Pass(TimeSpan time) {
  for (const DateTime end = Now() + time; Now() < end;) Step();
}

void Evening::PassUntil(const std::function<bool()>& isReached, TimeSpan atMost) {
  for (const DateTime end = Now() + atMost; Now() < end && !isReached();) Pass(1s);
}

void Evening::Step() {
  _clock.Pass(5ms);
  _agenda.Run(Now());
  _server.Run();
  if (_server.IsRunning()) WatchMatches();
  _network.Run();
  for (std::size_t i = 0; i < _devices.size(); ++i) {
    _devices[i]->RunFrame();
    if (_server.IsRunning()) CheckGame(*_devices[i]);
  }
  CheckProgress();
}

// ---- What happens

void Evening::AddPerson() {
  const std::string name = fmt::format("Player{}", char('A' + _people.size()));
  const bool hasDisplay = _hasDisplay && _people.empty();
  Open(_people.emplace_back(Person{.Name = name, .Account = "account of " + name, .HasDisplay = hasDisplay}));
}

PlayersDevice& Evening::Open(Person& person) {
  PlayersDevice& device =
      *_devices.emplace_back(std::make_shared<PlayersDevice>(person, _network, _clock, _chance));
  device.Game.Client.StateMachine.OnStateChanged
      .Subscribe([this, &device](GameState) { Note(device.Game.ToString()); })
      .AddTo(device.Notes);
  device.Game.Complain = [this, &device](const std::string& rule, const std::string& details) {
    Complain(rule, device.Game.ToString() + ": " + details);
  };
  return device;
}

void Evening::Close(const PlayersDevice& device, TimeSpan after) {
  const auto found = std::ranges::find(_devices, &device, &std::shared_ptr<PlayersDevice>::get);
  _agenda.Add(Now() + after,
              [this, closing = std::weak_ptr(*found)] { std::erase(_devices, closing.lock()); });
}

// ---- What must hold

void Evening::WatchMatches() {
  std::set<const MatchHost*> running;
  for (const auto& device : _devices) {
    if (const std::int64_t id = device->Game.Client.User.UserId; id != 0) _experience.try_emplace(id, 0);
  }
  for (const auto& [id, experience] : _experience) {
    const MatchHost* const match = _server.Get().Matches.FindByPlayer(id);
    if (match != nullptr && match->World().Domain.Get<Match>() != nullptr) running.insert(match);
  }
  std::erase_if(_matches, [&](const auto& it) { return !running.contains(it.first); });
  std::uint64_t changes = 0;
  for (const MatchHost* match : running) {
    WatchedMatch& watched = Watch(*match);
    watched.Rules.Check();
    watched.Actions.OnServerTick(match->World());
    watched.History.Remember(match->World());
    changes += std::uint64_t(match->World().Dispatcher.Log.LastEventNumber);
  }
  AddToFingerprint(changes);
}

Evening::WatchedMatch& Evening::Watch(const MatchHost& match) {
  auto& watched = _matches[&match];
  if (watched != nullptr) return *watched;
  ++_matchCount;
  watched = std::make_unique<WatchedMatch>(
      match, [this](const std::string& rule, const std::string& details) { Complain(rule, details); });
  watched->Results = match.World().Domain.Get<Match>()->OnMatchFinished.Subscribe(
      [this, &match, &rules = watched->Rules](const MatchResults* results) {
        rules.CheckResults(*results);
        for (const PlayerScores* scores : *results->PlayerResults) {
          const int player = scores->Profile->NetId->Id;
          if (player > 0 && match.Has(player)) _experience[player] += scores->Experience;
        }
      });
  return *watched;
}

void Evening::CheckGame(PlayersDevice& device) {
  const PVPRoom* const room = device.Game.Match();
  if (room == nullptr || room->IsOver()) return;
  const auto match = _matches.find(_server.Get().Matches.FindByPlayer(device.Game.Client.User.UserId));
  if (match == _matches.end()) return;
  match->second->Actions.OnClientFrame(room->Core);
  const std::string difference = match->second->History.DifferenceOf(room->Core);
  if (!difference.empty())
    Complain("a game's world differs from the server's", device.Game.ToString() + ": " + difference);
}

void Evening::CheckProgress() {
  for (const auto& device : _devices) {
    const Person& person = device->Game.Owner;
    auto& [count, since] = _lastResults.try_emplace(&person, 0, Now()).first->second;
    if (std::exchange(count, person.Results) != person.Results) since = Now();
    since = std::max(since, device->DisturbedUntil);
    if (person.PlaysAgain && Now() - since > LongestWait)
      Complain("a player gets no results for minutes", device->Game.ToString());
  }
}

int Evening::ExperienceOf(const UserProfileEntry& profile) {
  int experience = profile.Resources.ValueOr(ResourceType::Experience, 0);
  for (int level = 2; level <= profile.Level; ++level)
    experience += BaseDataFacade::Instance().PlayerLevels[std::size_t(level)].Exp;
  return experience;
}

void Evening::CheckPayments() {
  for (const auto& [id, experience] : _experience) {
    const UserProfileEntry stored = _server.Stored(id);
    if (ExperienceOf(stored) != experience)
      Complain("a player wasn't paid correctly", fmt::format("{} has {} experience instead of {}",
                                                             stored.Name, ExperienceOf(stored), experience));
  }
}

// Nothing goes wrong any more. So everybody gets results again, and then everything must be in order.
void Evening::CheckCalmEnd() {
  Note("nothing goes wrong any more");
  Pass(std::max<TimeSpan>(_calmFrom - Now(), 1s));
  std::set<const Person*> present;
  for (const auto& device : _devices) {
    if (!present.insert(&device->Game.Owner).second) Close(*device);  // one device for each
  }
  const auto sawResults = [before = _lastResults](const Person& it) {
    return it.Results > before.at(&it).first;
  };
  PassUntil([&] { return std::ranges::all_of(_people, sawResults); }, LongestWait);
  for (Person& person : _people) {
    if (!sawResults(person)) Complain("a player gets no results although nothing goes wrong", person.Name);
    person.PlaysAgain = false;
  }
  const auto isInMenu = [](const auto& device) { return device->Game.IsIn(RoomTypeCode::Meta); };
  PassUntil([&] { return std::ranges::all_of(_devices, isInMenu); }, LongestWait);
  Pass(80s);  // until they have finished what they do there
  // The games stay open there while the machines sleep, and the server's date is set.
  _clock.Pass(Between({}, 24h));
  _server.SetDate(Between(-1h, 1h));
  Pass(10s);
  for (const auto& device : _devices) CheckMenu(*device);
  _devices.clear();
  Pass(ConnectionTimeout + 5s);
  CheckPayments();
  CheckLog();
}

void Evening::CheckLog() {
  // What follows from the troubles, and what is no error although it is logged as one.
  static const std::regex Expected(
      "GameStateMachine|ConnectionAdapter|disk is full|No space left|no message for|no login within|"
      "registered on another|Bad Connection|Critical Connection|Invalid usage of Room entered|BotEntity|"
      "OnSetTutorialShown|Warm up is done");
  for (const std::string& line : _log.Complaints()) {
    if (!std::regex_search(line, Expected)) Complain("the log has an error", line);
  }
}

void Evening::CheckMenu(const PlayersDevice& device) {
  if (!device.Game.IsIn(RoomTypeCode::Meta))
    return Complain("a player doesn't return to the menu", device.Game.ToString());
  const BaseRoom& room = *device.Game.Client.Rooms.Room();
  const auto menu = room.RequestContext<UserProfileContext>();
  const UserProfileEntry stored = _server.Stored(device.Game.Client.User.UserId);
  const auto expect = [&](bool isRight, const char* what) {
    if (!isRight)
      Complain("the menu differs from the server", fmt::format("{}: {}", device.Game.ToString(), what));
  };
  expect(menu->Name() == stored.Name, "name");
  expect(menu->Level == stored.Level, "level");
  expect(menu->SoftCurrency == stored.Resources.ValueOr(ResourceType::Kelpos, 0), "kelpos");
  expect(menu->SelectedItems() == stored.InventorySlot, "equipment");
  expect(std::ranges::equal(menu->AvailableChests(), stored.Chests), "chests");
  expect(std::ranges::all_of(menu->Items,
                             [&](const auto& item) {
                               const UserInventoryItemDto* const owned = stored.Inventories.Find(item->Id);
                               return item->IsOwned ? owned != nullptr && *owned == *item->State()
                                                    : owned == nullptr;
                             }),
         "items");

  const ScheduleLocationS2C today = _server.Get().Schedule.Today();
  const auto schedule = room.RequestContext<LocationScheduleContext>();
  const auto isRight = [this](int secondsLeft, DateTime end) {
    const TimeSpan difference = std::chrono::seconds(secondsLeft) - (end - _server.Get().WallClock.Now());
    return std::chrono::abs(difference) < 90s;  // it shows a minute more, and not each second
  };
  expect(schedule->CurrentDay == today.CurrentScheduleIndex, "day");
  expect(isRight(schedule->TimeLeft, today.ScheduleExpiration), "time until the next day");
  expect(isRight(room.RequestContext<ChestContext>()->TimeLeft,
                 stored.ResourceExpireTime.ValueOr(ResourceType::BattlePointsBP, {})),
         "time of the chests");
}

}  // namespace kelpo
