#include <gtest/gtest.h>

#include "foundation/Rect.h"
#include "foundation/Rnd.h"

namespace kelpo {
namespace {

constexpr Rect Ten{0, 0, 10, 10};

TEST(Rect, ContainsPointsAndRectangles) {
  EXPECT_TRUE(Ten.Contains(Vector2{0, 0}));
  EXPECT_FALSE(Ten.Contains(Vector2{10, 5}));
  EXPECT_TRUE(Ten.Contains(Vector2{10, 5}, 0.5f));
  EXPECT_TRUE(Ten.Contains(Ten));
}

TEST(Rect, SupportsNegativeSizes) {
  constexpr Rect inverse{10, 0, -10, 10};
  const std::pair<Vector2, bool> points[] = {
      {{5, 5}, true}, {{10, 0}, true}, {{0, 5}, false}, {{5, 10}, false}};
  for (const auto& [point, isInside] : points) {
    EXPECT_EQ(inverse.Contains(point, true), isInside) << point.ToString();
    EXPECT_FALSE(inverse.Contains(point, false));
    EXPECT_EQ(Ten.Contains(point, true), Ten.Contains(point));
  }
  EXPECT_TRUE(inverse.Overlaps({4, 4, -1, -1}, true));
  EXPECT_FALSE(inverse.Overlaps({4, 4, 1, 1}, false));
}

TEST(Rect, TouchingRectanglesIntersectButDoNotOverlap) {
  EXPECT_FALSE(Ten.Overlaps({10, 0, 5, 5}));
  EXPECT_EQ(Ten.Intersect({10, 0, 5, 5}), (Rect{10, 0, 0, 5}));
  EXPECT_EQ(Ten.Intersect({11, 0, 5, 5}), std::nullopt);
}

TEST(Rect, SetsItsEdges) {
  Rect rect = Ten;
  rect.SetXMin(2);
  EXPECT_EQ(rect, (Rect{2, 0, 8, 10}));
  rect.SetYMax(4);
  EXPECT_EQ(rect, (Rect{2, 0, 8, 4}));
  EXPECT_EQ(Ten.Shrink(1), (Rect{1, 1, 8, 8}));
  EXPECT_EQ(Ten.Expand({1, 2}), (Rect{-1, -2, 12, 14}));
  EXPECT_EQ(Rect::OrderMinMax({10, 10, -4, -6}), (Rect{6, 4, 4, 6}));
}

TEST(Rect, IsHitByARayFromOutside) {
  const auto hit = Ten.RayCastFromOutside({{-5, 5}, {5, 5}});
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->Fraction, 0.5f);
  EXPECT_EQ(hit->Normal, (Vector2{-1, 0}));
  EXPECT_EQ(hit->Point, (Vector2{0, 5}));
  EXPECT_FALSE(Ten.RayCastFromOutside({{5, 5}, {15, 5}}));
  EXPECT_FALSE(Ten.RayCastFromOutside({{-5, 11}, {15, 11}}));
}

TEST(Rect, GivesRandomPoints) {
  Rnd rnd(5);
  for (int i = 0; i < 100; ++i) {
    EXPECT_TRUE(Ten.Contains(Ten.GetRndPointInside(rnd)));
    const Vector2 onBorder = Ten.GetRndPointOnBorder(rnd);
    EXPECT_TRUE(Ten.Contains(onBorder, 1e-5f) && !Ten.Shrink(1e-5f).Contains(onBorder));
  }
}

}  // namespace
}  // namespace kelpo
