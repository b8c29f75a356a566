#include <gmock/gmock.h>

#include <map>

#include "definitions/fixtures/PlayableSet.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemySpawnZone.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::Pair;

TEST(WaveGenerator, SendsAllThatTheSettingsSayAndNeverTooManyAtOnce) {
  TestMatch world;
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.EnemySettingsDefs[0].SpawnDelayMs = 0;
    it.EnemySettingsDefs[0].WaveCount = 4;
    it.CommonSettings->EnemyBehaviour->EnemySpawnBorderSize = {99, 99};
  });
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
      ++waves[enemy->WaveNumber][enemy->SubType().Name];  // it has just come
      enemy->HitBy(player.Profile, 1000, false);
    }
    EXPECT_LE(count, match.EnemySettings().MaxEnemies);
  }

  // The zones take 40. Of a family that doesn't come with all its kinds, one kind takes the whole share.
  EXPECT_EQ(waves.size(), 4u);
  for (const auto& [number, kinds] : waves) {
    EXPECT_THAT(kinds, testing::AllOf(Contains(Pair("Walker", 21)), Contains(Pair("Runner", 9)))) << number;
    EXPECT_THAT(kinds, testing::AnyOf(Contains(Pair("PackLeader", 7)), Contains(Pair("PackRunner", 7))));
    const int each = number == 4 ? 2 : 4;
    EXPECT_THAT(kinds, testing::AnyOf(Contains(Pair("Fat", each)), Contains(Pair("Skill-Black", each))));
    EXPECT_EQ(kinds.size(), each == 2 ? 5u : 4u) << number;
  }
}

}  // namespace
}  // namespace kelpo
