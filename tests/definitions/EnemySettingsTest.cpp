#include <gmock/gmock.h>

#include <limits>

#include "definitions/EnemySettings.h"

namespace kelpo {
namespace {

TEST(EnemySettings, StatsDependOnKindAndWave) {
  EnemySettings settings;
  settings.BasicEnemyStats = BasicEnemyStats{100, 1, 1000, 10, 0.5f};
  EnemySubType fat;
  fat.StatsMultipliers = BasicEnemyStatsMultipliers{3, 0.5f, 3, 2, 4};

  EXPECT_EQ(fat.GetMaxHealth(settings, 5), 300);  // no multipliers: all waves are alike
  EXPECT_EQ(fat.GetAttackDelay(settings, 5), 333);
  EXPECT_EQ(fat.GetRange(settings, 5), 2);

  settings.WaveMultipliers = {1, 1.5f, 2};
  const std::vector<std::pair<int, float>> damageByWave{
      {std::numeric_limits<int>::min(), 20}, {1, 20}, {2, 30}, {3, 40}, {7, 40}};
  for (const auto& [wave, damage] : damageByWave)
    EXPECT_EQ(fat.GetDamagePerHit(settings, wave), damage) << wave;

  // The multiplier of the kind is applied before that of the wave: the other order changes the last bit.
  settings.BasicEnemyStats->MaxHealth = 0.1f;
  fat.StatsMultipliers->MaxHealthMultiplier = 0.7f;
  settings.WaveMultipliers = {1.1f};
  EXPECT_EQ(fat.GetMaxHealth(settings, 1), (0.1f * 0.7f) * 1.1f);

  fat.StatsMultipliers->HitCooldownMultiplier = 0;
  EXPECT_NO_THROW(fat.GetAttackDelay(settings, 1));
}

TEST(EnemySettings, FormulaIsQuadratic) {
  EXPECT_FLOAT_EQ((EnemyModifierFormula{0.01f, 0.1f, 1}.Calculate(10)), 3);
}

TEST(EnemySettings, FindsTheCapacityOfASpawnZone) {
  EnemySettings settings;
  settings.SpawnZoneSizes = {{"Small", 2}, {"Medium", 4}};
  EXPECT_EQ(settings.GetSpawnZoneCapacity(EnemySpawnZoneSize::Medium), 4);
  EXPECT_THAT([&] { settings.GetSpawnZoneCapacity(EnemySpawnZoneSize::Large); },
              testing::ThrowsMessage<std::exception>("Cannot map spawn zone type \"Large\" to capacity."));
}

}  // namespace
}  // namespace kelpo
