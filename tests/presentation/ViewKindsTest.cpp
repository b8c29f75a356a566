#include <gtest/gtest.h>

#include <algorithm>

#include "definitions/EnemySettings.h"
#include "presentation/ViewKinds.h"

namespace kelpo {
namespace {

TEST(ViewKinds, EnemiesAreCreatedByTheirWeights) {
  const auto kind = [](int weight) {
    EnemySubType it;
    it.Weight = weight;
    return it;
  };
  EnemySettings settings;
  settings.MaxEnemies = 20;
  settings.EnemyTypes.resize(2);
  settings.EnemyTypes[0].Weight = 3;
  settings.EnemyTypes[0].SubTypes = {kind(1), kind(1), kind(0)};
  settings.EnemyTypes[1].Weight = 1;
  settings.EnemyTypes[1].SubTypes = {kind(5)};
  const auto kinds = EnemyKinds(settings);
  EXPECT_EQ(kinds.size(), 21u);
  EXPECT_EQ(std::ranges::count(kinds, &settings.EnemyTypes[0].SubTypes[1]), 8);
  EXPECT_EQ(std::ranges::count(kinds, &settings.EnemyTypes[0].SubTypes[2]), 0);
}

}  // namespace
}  // namespace kelpo
