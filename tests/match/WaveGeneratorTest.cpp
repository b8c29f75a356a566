#include <gmock/gmock.h>

#include <map>

#include "definitions/EnemySettings.h"
#include "definitions/LevelDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemySpawnZone.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::Pair;

// Sets spawn zones for 40 enemies, and enemy types that are independent of the level's own.
void ArrangeWaves(DefinitionsDto& set) {
  set.CommonSettings->EnemyBehaviour->EnemySpawnBorderSize = {99, 99};
  set.LevelDefs[0].EnemySpawnZones.resize(4);
  EnemySettings& settings = set.EnemySettingsDefs[0];
  for (auto& [size, capacity] : settings.SpawnZoneSizes) capacity = 10;
  settings.SpawnDelayMs = 0;
  settings.WaveCount = 4;

  EnemySubType kind = settings.EnemyTypes[0].SubTypes[0];
  settings.EnemyTypes.clear();
  const auto addFamily = [&](int weight, bool isMultiWave, const List<int>& waves,
                             const std::map<std::string, int>& kinds) {
    EnemyType family;
    family.Id = int(settings.EnemyTypes.size()) + 1;
    family.Weight = weight;
    family.MultiWave = isMultiWave;
    family.MultiWaveNumbers = waves;
    for (const auto& [name, share] : kinds) {
      kind.Id = int(family.SubTypes.size()) + 1;
      kind.Name = name;
      kind.Weight = share;
      family.SubTypes.push_back(kind);
    }
    settings.EnemyTypes.push_back(family);
  };
  addFamily(75, true, {}, {{"Walker", 70}, {"Runner", 30}});
  addFamily(8, true, {4}, {{"Fat", 50}, {"Black", 50}});
  addFamily(17, false, {}, {{"Leader", 25}, {"Follower", 75}});
}

TEST(WaveGenerator, CreatesAllEnemiesButNeverTooManyAtOnce) {
  const ChangedPlayableSet set(ArrangeWaves);
  TestMatch world;
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& player = world.Join(1);
  match.StartMatch();

  std::map<int, std::map<std::string, int>> waves;
  while (match.State != MatchState::InProgress || match.PlayTimer()->Elapsed() < 30s) {
    world.Tick();
    int count = 0;
    for (const EnemySpawnZone* zone : world.Domain.All<EnemySpawnZone>()) count += zone->CurrentCount();
    for (Enemy* enemy : world.Domain.All<Enemy>()) {
      if (!enemy->IsDead) ++count;
      if (!enemy->CanReceiveDamage()) continue;
      ++waves[enemy->WaveNumber][enemy->SubType().Name];  // it has just appeared
      enemy->HitBy(player.Profile, 1000, false);
    }
    EXPECT_LE(count, match.EnemySettings().MaxEnemies);
  }

  // Without MultiWave, the whole share of an enemy type is a single kind.
  EXPECT_EQ(waves.size(), 4u);
  for (const auto& [number, kinds] : waves) {
    EXPECT_THAT(kinds, testing::AllOf(Contains(Pair("Walker", 21)), Contains(Pair("Runner", 9)))) << number;
    EXPECT_THAT(kinds, testing::AnyOf(Contains(Pair("Leader", 7)), Contains(Pair("Follower", 7))));
    const int each = number == 4 ? 2 : 4;
    EXPECT_THAT(kinds, testing::AnyOf(Contains(Pair("Fat", each)), Contains(Pair("Black", each))));
    EXPECT_EQ(kinds.size(), each == 2 ? 5u : 4u) << number;
  }
}

// Otherwise a player would see no enemies for minutes while others fight at the far end of the arena.
TEST(WaveGenerator, SendsWaitingEnemiesToPlayersWithoutOpponents) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.EnemySettingsDefs[0].SpawnDelayMs = 0;
    it.LevelDefs[0].EnemySpawnZones.resize(4);
  });
  TestMatch world;
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& player = world.Join(1);
  Player& other = world.Join(2);
  match.StartMatch();
  while (match.State != MatchState::InProgress) world.Tick();

  constexpr Vector2 FarEnd{12, -6};
  for (int i = 0; i < 5; ++i) match.Arena->CreateEnemy({1, 1}, 1, FarEnd);
  const Rect zone = world.Domain.All<EnemySpawnZone>()[0]->SpawnArea;
  int wait = 0, longest = 0;  // ticks without an enemy near the player
  for (int i = 0; i < 300; ++i) {
    player.SpawnAt(zone.Center());
    other.SpawnAt(FarEnd);
    world.Tick();
    ++wait;
    for (Enemy* enemy : world.Domain.All<Enemy>()) {
      if (!enemy->CanReceiveDamage() || !player.ActiveBorder().Contains(enemy->Position)) continue;
      enemy->HitBy(player.Profile, 1000, false);
      wait = 0;
    }
    longest = std::max(longest, wait);
  }
  EXPECT_LT(longest, 10);
}

TEST(WaveGenerator, AMatchWithoutWeightsOrKindsIsPlayedWithoutEnemies) {
  for (const bool hasKinds : {true, false}) {
    const ChangedPlayableSet set([hasKinds](DefinitionsDto& it) {
      for (EnemyType& type : it.EnemySettingsDefs[0].EnemyTypes) {
        type.MultiWave = false;
        if (hasKinds) type.Weight = 0;
        if (!hasKinds) type.SubTypes.clear();
      }
    });
    TestMatch world;
    auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
    world.Join(1);
    match.StartMatch();
    world.Run(10s);
    EXPECT_TRUE(match.PlayTimer()->IsInProgress());
    for (const Enemy* enemy : world.Domain.All<Enemy>()) EXPECT_TRUE(enemy->IsDead);
  }
}

}  // namespace
}  // namespace kelpo
