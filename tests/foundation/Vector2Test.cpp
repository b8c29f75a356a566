#include <gtest/gtest.h>

#include <utility>
#include <vector>

#include "foundation/Equality.h"
#include "foundation/Vector2.h"
#include "foundation/Vector2Int.h"

namespace kelpo {
namespace {

static_assert(std::is_trivially_copyable_v<Vector2>);

TEST(Vector2, IsEqualWithinATinyDistance) {
  const Vector2 zero;
  EXPECT_TRUE(zero == (Vector2{9e-06f, 0}));
  EXPECT_FALSE(zero == (Vector2{1e-05f, 0}));
  EXPECT_FALSE(ExactEqual(zero, Vector2{1e-06f, 0}));
  const Vector2 nan{NAN, 1};
  EXPECT_FALSE(nan == nan);
  EXPECT_TRUE(ExactEqual(nan, nan));
}

TEST(Vector2, MeasuresAngles) {
  EXPECT_EQ(Vector2::Angle({1, 0}, {0, 0}), 90);
  EXPECT_EQ(Vector2::SignedAngle({1, 0}, {0, -1}), -90);
  EXPECT_EQ(Vector2::SignedAngle({1, 0}, {-1, 0}), 180);
  EXPECT_EQ(Vector2::Rotate({2, 1}, 90), (Vector2{-1, 2}));
}

TEST(Vector2, NormalizesTinyVectorsToZero) {
  EXPECT_TRUE((Vector2{3, 4}).Normalized().Equals({0.6f, 0.8f}));
  EXPECT_TRUE((Vector2{1e-06f, 0}).Normalized().Equals({0, 0}));
}

TEST(Vector2, MovesTowardsATarget) {
  EXPECT_EQ(Vector2::MoveTowards({0, 0}, {4, 0}, 1), (Vector2{1, 0}));
  EXPECT_EQ(Vector2::MoveTowards({0, 0}, {4, 0}, 9), (Vector2{4, 0}));

  Vector2 position, velocity;
  for (int i = 0; i < 100; ++i) {
    position = Vector2::SmoothDamp(position, {4, 0}, velocity, 0.3f, 100, 0.05f);
    EXPECT_LE(position.x, 4);
  }
  EXPECT_NEAR(position.x, 4, 1e-4f);

  position = {3, 0}, velocity = {100, 0};  // too fast to slow down in time
  for (int i = 0; i < 3; ++i) {
    position = Vector2::SmoothDamp(position, {4, 0}, velocity, 0.3f, 100, 0.05f);
    EXPECT_EQ(position, (Vector2{4, 0}));
  }
}

TEST(Vector2Int, IndexesItsComponentsAndWrapsAround) {
  Vector2Int cell{7, 8};
  cell[1] = 9;
  EXPECT_EQ(cell + Vector2Int::Left, (Vector2Int{6, 9}));
  EXPECT_EQ((Vector2Int{2147483647, 0} + Vector2Int::Right).x, -2147483647 - 1);
  try {
    cell[2] = 0;
    FAIL();
  } catch (const std::out_of_range& error) {
    EXPECT_STREQ(error.what(), "Invalid Vector2Int index addressed: 2!");
  }
}

static_assert(PlinthEngine::Mathf::PI > Mathf::PI && PlinthEngine::Mathf::Deg2Rad < Mathf::Deg2Rad);

TEST(Mathf, RoundsHalvesToEvenAndComparesRelatively) {
  EXPECT_EQ(Mathf::RoundToInt(2.5f), 2);
  EXPECT_EQ(Mathf::RoundToInt(-3.5f), -4);
  EXPECT_TRUE(Mathf::Approximately(1000000, 1000000.9f));
  EXPECT_TRUE(Mathf::Approximately(0, 7e-05f));
  EXPECT_FALSE(Mathf::Approximately(0, 9e-05f));
  EXPECT_EQ(Mathf::InverseLerp(3, 3, 8), 0);
}

TEST(Mathf, CalculatesCurvesAndAngles) {
  const std::pair<float, float> cases[] = {
      {Mathf::Repeat(-1, 4), 3},
      {Mathf::Repeat(-298.739227f, 5.85763168f), 5.85763168f},  // not above the length
      {Mathf::PingPong(5, 4), 3},
      {Mathf::PingPong(-1, 4), 1},
      {Mathf::DeltaAngle(350, 10), 20},
      {Mathf::DeltaAngle(180, 0), 180},
      {Mathf::DeltaAngle(0, 540), 180},
      {Mathf::LerpAngle(10, 350, 0.5f), 0},
      {Mathf::MoveTowardsAngle(10, 350, 5), 5},
      {Mathf::MoveTowardsAngle(10, 350, 50), 350},
      {Mathf::SmoothStep(2, 4, 0.25f), 2.3125f},
      {Mathf::SmoothStep(2, 4, 7), 4},
      {Mathf::Gamma(-1, 2, 2), -0.5f},
      {Mathf::Gamma(-3, 2, 2), -3},
      {Mathf::Log(8, 2), 3},
      {Mathf::Min(std::vector{3.0f, 1.5f, 2.0f}), 1.5f},
      {Mathf::Min(std::vector<int>()), 0},
      {Mathf::Max(std::vector{-3, -1}), -1},
  };
  for (std::size_t i = 0; i < std::size(cases); ++i) EXPECT_EQ(cases[i].first, cases[i].second) << i;
}

}  // namespace
}  // namespace kelpo
