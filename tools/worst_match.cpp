// Lets four bots play many matches in each arena and prints what spoils them for players: on average, and in
// the worst match, with its seed and the second.

#include <fmt/format.h>

#include <CLI/CLI.hpp>
#include <algorithm>
#include <atomic>
#include <map>
#include <mutex>
#include <thread>

#include "definitions/BaseDataFacade.h"
#include "definitions/DropDef.h"
#include "definitions/LevelDef.h"
#include "definitions/WeaponDef.h"
#include "foundation/BackendLoggerProvider.h"
#include "foundation/ConcurrentRandom.h"
#include "match/NamedTimers.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemyTimers.h"
#include "match/enemies/NavAspect.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/Pickup.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "pathfinding/PathWorld.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/fixtures/BotMatch.h"
#include "server/BotMaker.h"

using namespace kelpo;

namespace {

constexpr float Tick = 0.1f;
constexpr Vector2 Screen{10.7f, 6};
// How near a player must come to a thing. Paths end a bit further away from obstacles than players can get.
constexpr float Reach = 1.6f;

struct Mean {
  double Sum = 0;
  int Count = 0;
  void Add(double value) { Sum += value, ++Count; }
};

struct Trouble {
  float Size = 0, Second = 0;
  int Seed = 0;
};

// Checks a match after each tick, and keeps the worst value of each kind of trouble.
class TroubleTracker {
 public:
  std::map<std::string, Trouble> Troubles;
  std::map<int, Vector2> Homes;  // where each player first spawned

  void Check(const Match& match) {
    if (match.State != MatchState::InProgress) return;
    _second += Tick;
    _enemies = match.GetAll<Enemy>();
    std::erase_if(_enemies, [](const Enemy* enemy) { return !enemy->CanReceiveDamage(); });
    bool isAnybodyAlive = false, doesAnybodyFight = false;
    for (const Player* player : match.GetAll<Player>()) {
      const bool fights = std::ranges::any_of(_enemies, [&](const Enemy* it) { return Sees(*player, *it); });
      TrackDuration("nobody to fight in a player's sight, s", player, !player->IsDead && !fights);
      isAnybodyAlive |= !player->IsDead;
      doesAnybodyFight |= !player->IsDead && fights;
      CheckLife(*player, float(match.LevelDef().DurationInSeconds));
      CheckSupplies(*player);
    }
    TrackDuration("nobody to fight in anybody's sight, s", nullptr, isAnybodyAlive && !doesAnybodyFight);
    for (const Enemy* enemy : _enemies) CheckChase(*enemy);
    for (const Collector* collector : match.GetAll<Collector>()) {
      TrackDuration("a collector that nobody uses, s", collector, collector->CollectedCount == 0);
      CheckReach(*collector);
    }
    for (const Pickup* pickup : match.GetAll<Pickup>()) {
      if (!pickup->IsDead) CheckReach(*pickup);
    }
  }

  void KeepWorst(const char* what, float size) {
    Trouble& worst = Troubles[what];
    if (size > worst.Size) worst = {size, _second};
  }

 private:
  struct Life {
    bool IsOver = true;
    float Seconds = 0, SecondsDead = 0;
    int ShortOnes = 0, ShortOnesInARow = 0;
    int Had = 0;
  };

  static bool Sees(const Player& player, const Actor& other) {
    return Rect::FromCenterSize(player.ServerPosition(), Screen).Contains(other.Position);
  }

  // Measures for how long `holds` has been true without a break for this entity.
  void TrackDuration(const char* what, const void* entity, bool holds) {
    float& seconds = _seconds[{what, entity}];
    KeepWorst(what, seconds = holds ? seconds + Tick : 0);
  }

  void CheckLife(const Player& player, float duration) {
    Life& life = _lives[&player];
    life.Seconds += Tick;
    if (player.IsDead) life.SecondsDead += Tick;
    KeepWorst("dead, % of the match", 100 * life.SecondsDead / duration);
    if (player.IsDead == life.IsOver) return;
    life.IsOver = player.IsDead;
    if (player.IsDead) {
      const bool isShort = life.Seconds < 10;
      life.ShortOnes += isShort;
      life.ShortOnesInARow = isShort ? life.ShortOnesInARow + 1 : 0;
      KeepWorst("killed within 5 s (1: yes)", life.Seconds < 5);
      KeepWorst("killed within 10 s, times", float(life.ShortOnes));
      KeepWorst("killed within 10 s, times in a row", float(life.ShortOnesInARow));
    }
    life.Seconds = 0;
    Homes.try_emplace(player.Profile->NetId->Id, player.StartPosition);
  }

  void CheckSupplies(const Player& player) {
    const BaseWeapon* const weapon = player.GetUltimateWeapon();
    const auto isAmmo = [&](const Pickup* it) {
      return !it->IsDead && it->DropDef().Name == "Ammo" && Sees(player, *it);
    };
    TrackDuration("no ammunition, and none in sight, s", &player,
                  weapon->Ammo == 0 && std::ranges::none_of(player.GetAll<Pickup>(), isAmmo));
    const int has = player.Profile->Results->Score + player.Kelpos + weapon->Ammo;
    TrackDuration("a player who gains nothing, s", &player, has <= std::exchange(_lives[&player].Had, has));
  }

  // Measures for how long an enemy chases a player without getting anywhere. Enemies at a wall don't count:
  // it is meant to hold them.
  void CheckChase(const Enemy& enemy) {
    Vector2& spot = _spots[&enemy];
    const bool isStill = Vector2::Distance(spot, enemy.Position) < 0.3f;
    if (!isStill) spot = enemy.Position;
    const bool isHeld = std::ranges::any_of(enemy.GetAll<Wall>(), [&](const Wall* wall) {
      return Vector2::Distance(wall->Position, enemy.Position) < wall->Radius + 1;
    });
    const bool isBusy = isHeld || enemy.CannotAct() || enemy.TargetPlayer == nullptr ||
                        enemy.NamedTimers->IsInProgress(EnemyTimers::AttackAnimation);
    TrackDuration("an enemy that gets nowhere, s", &enemy, isStill && !isBusy);
  }

  // Measures how far away a thing is from the nearest place that a player can walk to.
  void CheckReach(const Actor& thing) {
    Vector2& last = _spots[&thing];
    if (last == thing.Position) return;
    last = thing.Position;
    PathWorld& paths = *thing.GetAll<Enemy>().at(0)->NavAspect->PathWorld;
    std::vector<Vector2Int> way;
    paths.UpdatePath(Vector2::Zero, last, way);
    const float distance = Vector2::Distance(paths.GetFormattedVec(way.front()), last);
    KeepWorst("a thing or collector out of reach, units", std::max(distance - Reach, 0.0f));
  }

  float _second = 0;
  std::vector<Enemy*> _enemies;
  std::map<std::pair<const char*, const void*>, float> _seconds;
  std::map<const Player*, Life> _lives;
  std::map<const void*, Vector2> _spots;
};

// The results of all matches in one arena.
class Report {
 public:
  void Play(int level, int seed) {
    ConcurrentRandom::Instance() = Rnd(seed);  // the match's random numbers start from it
    BotMaker maker{Rnd(seed)};
    std::vector<UserProfileEntry> accounts{NewAccount(1)};
    accounts[0].Level = std::uint8_t(1 + seed % 30);
    std::vector<BotPlayer> bots;
    while (bots.size() < 4) {
      accounts.push_back(maker.Make(accounts));
      bots.push_back({accounts.back(), BotMaker::SkillAt(accounts.back().Level)});
    }
    TroubleTracker tracker;
    const auto stats = PlayMatch(level, bots, [&](const Match& match) { tracker.Check(match); });

    const auto [last, first] = std::ranges::minmax(stats, {}, &BotStats::Score);
    tracker.KeepWorst("points of the first player / those of the last",
                      float(first.Score) / float(std::max(last.Score, 1)));
    const std::lock_guard guard(_lock);
    for (std::size_t i = 0; i < bots.size(); ++i) {
      tracker.KeepWorst("a player who doesn't move, s", stats[i].LongestRest);
      const auto& zones = BaseDataFacade::Instance().LevelDefs[level].PlayerSpawnZones;
      const Vector2 home = tracker.Homes[int(bots[i].Account.Id)];
      for (const PlayerSpawnZoneInfo& zone : zones) {
        if (zone.SpawnArea.Contains(home)) _homes[zone.SpawnArea.Center().ToString()].Add(stats[i].Score);
      }
      const InventorySlotEntry& worn = *bots[i].Account.InventorySlot;
      const int wins = stats[i].Score == first.Score ? 100 : 0;
      for (const int weapon : {worn.WeaponStandard, worn.WeaponUltimate})
        _weapons[BaseDataFacade::Instance().WeaponDefs[weapon].Name].Add(wins);
    }
    for (auto& [what, trouble] : tracker.Troubles) {
      trouble.Seed = seed;
      _troubles[what].push_back(trouble);
    }
  }

  void Print() {
    fmt::print("{:44}{:>8}{:>8}{:>8}{:>8}  seed, second\n", "", "average", "90 %", "99 %", "worst");
    for (auto& [what, all] : _troubles) {
      std::ranges::sort(all, {}, [](const Trouble& it) { return std::pair(it.Size, it.Seed); });
      Mean mean;
      for (const Trouble& it : all) mean.Add(it.Size);
      const auto at = [&](double share) { return all[std::size_t(share * double(all.size() - 1))].Size; };
      fmt::print("{:44}{:8.1f}{:8.1f}{:8.1f}{:8.1f}  {}, {:.0f}\n", what, mean.Sum / mean.Count, at(0.9),
                 at(0.99), at(1), all.back().Seed, all.back().Second);
    }
    PrintMeans("points by the place of the first spawn", _homes);
    PrintMeans("wins by weapon, %", _weapons);
  }

 private:
  static void PrintMeans(const char* what, const std::map<std::string, Mean>& means) {
    fmt::print("{}:", what);
    for (const auto& [name, mean] : means) fmt::print(" {} {:.0f}", name, mean.Sum / mean.Count);
    fmt::print("\n");
  }

  std::mutex _lock;
  std::map<std::string, std::vector<Trouble>> _troubles;
  std::map<std::string, Mean> _homes, _weapons;
};

}  // namespace

int main(int count, char** arguments) {
  int matches = 200;
  int first = 1;
  CLI::App app(
      "Lets four bots play many matches and prints what spoils them for players, on average and at worst.");
  app.option_defaults()->always_capture_default();
  app.add_option("--matches", matches, "Matches in each arena");
  app.add_option("--seed", first, "Seed of the first match; the others count up from it");
  CLI11_PARSE(app, count, arguments);

  BackendLoggerProvider log({{.Level = LogLevel::Error}});
  LogManager::Initialize(log);
  const RxFacade rx;
  RxExtensions::Initialize(rx);
  TestMatch::Prepare();
  RegisterScenarioTypes();
  for (const int level : {1, 2, 3}) {
    Report report;
    std::atomic next = first;
    std::vector<std::jthread> threads;
    for (unsigned i = 0; i < std::thread::hardware_concurrency(); ++i) {
      threads.emplace_back([&] {
        for (int seed; (seed = next++) < first + matches;) report.Play(level, seed);
      });
    }
    threads.clear();
    fmt::print("\nArena {}, {} matches\n", level, matches);
    report.Print();
  }
}
