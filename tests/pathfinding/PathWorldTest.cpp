#include <gmock/gmock.h>

#include <set>

#include "pathfinding/PathWorld.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// Every cell is 0.1 wide, the first lies at (-10, 5).
constexpr Rect Level{-10, 5, 25.9f, 25.9f};

Vector2 PointOf(int x, int y) { return {-10 + x * 0.1f, 5 + y * 0.1f}; }

Polygon BoxAt(Vector2 center, float size) { return Polygon::NewBox(size).Transform(center); }

std::vector<Vector2Int> Path(PathWorld& world, Vector2 from, Vector2 to) {
  std::vector<Vector2Int> path;
  world.UpdatePath(from, to, path);
  return path;
}

TEST(PathWorld, LeadsAroundObstacles) {
  PathWorld world(Level);
  const PathObstacle* wall = world.CreateObstacle({{{-3, 0}, {-3, 25}, {-2, 25}, {-2, 0}}});  // a gap on top
  const Vector2 from = PointOf(40, 20);
  const Vector2 to = PointOf(120, 20);

  const std::vector<Vector2Int> path = Path(world, from, to);
  ASSERT_EQ(path.front(), (Vector2Int{120, 20}));
  ASSERT_EQ(path.back(), (Vector2Int{40, 20}));
  for (std::size_t i = 0; i < path.size(); ++i) {
    EXPECT_EQ(world.GetSquaredVec(world.GetFormattedVec(path[i])), path[i]) << "blocked";
    if (i > 0) {
      EXPECT_EQ((path[i] - path[i - 1]).SqrMagnitude(), 1);
    }
  }
  EXPECT_GT(path.size(), 300u);

  world.RemoveObstacle(wall);
  EXPECT_EQ(Path(world, from, to).size(), 81u);
}

// A step leads up, down, left or right. Of two that are equally good, the last of down, right, up and left
// wins.
TEST(PathWorld, LeadsStraightToTheGoalInTheOpen) {
  PathWorld world(Level);
  const std::pair<Vector2Int, std::string> cases[] = {
      {{3, 2}, "RURUR"}, {{-3, 2}, "LLULU"}, {{-2, -3}, "DLDLD"}, {{2, -3}, "DRDRD"}, {{2, 2}, "URUR"},
      {{-2, 2}, "LULU"}, {{-2, -2}, "LDLD"}, {{2, -2}, "RDRD"},   {{4, 0}, "RRRR"},   {{0, 0}, ""}};
  for (const auto& [way, expected] : cases) {
    const std::vector<Vector2Int> path = Path(world, PointOf(50, 50), PointOf(50 + way.x, 50 + way.y));
    std::string steps;
    for (std::size_t i = path.size() - 1; i > 0; --i) {
      const Vector2Int step = path[i - 1] - path[i];
      steps += step.x > 0 ? 'R' : step.x < 0 ? 'L' : step.y > 0 ? 'U' : 'D';
    }
    EXPECT_EQ(steps, expected);
  }
}

TEST(PathWorld, UsesAFreeCellNearABlockedGoal) {
  PathWorld world(Level);
  world.CreateObstacle(BoxAt(PointOf(100, 100), 1));  // 0.95 to each side with its margin
  EXPECT_EQ(world.GetSquaredVec(PointOf(101, 100)), (Vector2Int{110, 100}));

  // The grid ends to the left of this one: the last cell of the row below must not count as a neighbour.
  world.CreateObstacle(BoxAt(PointOf(2, 50), 2));
  EXPECT_EQ(world.GetSquaredVec(PointOf(0, 50)), (Vector2Int{0, 65}));
}

TEST(PathWorld, FindsAWayOutOfCorners) {
  PathWorld world(Level);
  world.CreateObstacle({{PointOf(50, 50), PointOf(50, 60), PointOf(259, 60), PointOf(259, 50)}});
  world.CreateObstacle({{PointOf(50, 0), PointOf(50, 60), PointOf(60, 60), PointOf(60, 0)}});
  const Vector2Int cell = world.GetSquaredVec(PointOf(62, 48));  // within the margins of both walls
  EXPECT_GT(cell.x, 62);
  EXPECT_LT(cell.y, 48);
}

TEST(PathWorld, CopesWithoutFreeCells) {
  TestLog log;
  PathWorld world(Level);
  world.CreateObstacle(BoxAt(Level.Center(), 40));
  EXPECT_EQ(world.GetSquaredVec(Level.Center()), (Vector2Int{130, 130}));
  EXPECT_THAT(Path(world, Level.Center(), Level.Center()), testing::SizeIs(1));
  EXPECT_THAT(Path(world, Level.Center(), {16, 10}), testing::IsEmpty()) << "one step beyond the grid";
  EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("Index was outside from map")));
}

TEST(PathWorld, KeepsStaticObstaclesWhenDynamicOnesAreRemoved) {
  PathWorld world(Level);
  const Vector2 center = PointOf(100, 100);
  const PathObstacle* fixed = world.CreateObstacle(BoxAt(center, 1));
  const PathObstacle crate{BoxAt(center + Vector2::Right, 1).Points};
  const auto isBlocked = [&](Vector2 point) {
    return world.GetSquaredVec(point) != world.GetSquaredVecInternal(point);
  };
  world.AddDynamicObstacle(crate);
  EXPECT_TRUE(isBlocked(PointOf(115, 100)));
  world.RemoveDynamicObstacle(crate);
  EXPECT_FALSE(isBlocked(PointOf(115, 100)));
  EXPECT_TRUE(isBlocked(PointOf(105, 100)));
  world.RemoveObstacle(fixed);
  EXPECT_FALSE(isBlocked(PointOf(105, 100)));
}

// The path then leads to the last cell that the search visited, which is far from the goal.
TEST(PathWorld, ReturnsAPathIfTheGoalCantBeReached) {
  PathWorld world(Level);
  for (const Vector2 side : {Vector2::Left, Vector2::Right, Vector2::Up, Vector2::Down}) {
    world.CreateObstacle(BoxAt(PointOf(100, 100) + side * 3, 3));  // overlapping by their margins
  }
  const std::vector<Vector2Int> path = Path(world, PointOf(10, 10), PointOf(100, 100));
  ASSERT_FALSE(path.empty());
  EXPECT_NE(path.front(), (Vector2Int{100, 100}));
  EXPECT_EQ(path.back(), (Vector2Int{10, 10}));
}

TEST(PathAgent, WalksToItsDestination) {
  PathWorld world(Level);
  world.CreateObstacle(BoxAt(PointOf(70, 50), 3));
  PathAgent& agent = *world.CreateAgent(PointOf(20, 50));
  Vector2 position = PointOf(20, 50);
  agent.SetDestination(PointOf(120, 50));

  float walked = 0;
  for (Vector2 velocity; (velocity = agent.Update(position)) != Vector2::Zero; position += velocity * 0.02f) {
    EXPECT_FLOAT_EQ(velocity.Magnitude(), 3.5f);
    EXPECT_FALSE(BoxAt(PointOf(70, 50), 3).GetBoundingBox().Contains(position));
    walked += 0.07f;
    ASSERT_LT(walked, 20);
  }
  EXPECT_LT(Vector2::Distance(position, PointOf(120, 50)), 0.2f);

  agent.SetDestination(position);
  EXPECT_EQ(agent.Update(position), Vector2::Zero) << "it is there already";
  world.RemoveAgent(&agent);
}

}  // namespace
}  // namespace kelpo
