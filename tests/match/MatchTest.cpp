#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

TEST(Match, ComesUp) {
  UsePlayableSet();
  TestMatch world;
  for (const LevelDef& level : BaseDataFacade::Instance().LevelDefs) {
    auto& match = world.Add<Match>([&](Match& it) { it.LocationId = level.Id; });
    EXPECT_GT(world.Domain.All<Obstacle>().size(), 10u);
    match.StartMatch();
    world.Run(5s);
    EXPECT_EQ(match.State, MatchState::InProgress);
    match.DestroySelf();
    EXPECT_TRUE(world.Domain.All<Enemy>().empty());
    EXPECT_TRUE(world.Physics().Bodies().empty());
  }
}

}  // namespace
}  // namespace kelpo
