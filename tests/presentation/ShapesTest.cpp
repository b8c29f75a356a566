#include <gtest/gtest.h>

#include "presentation/shapes/Bezier2.h"
#include "presentation/shapes/QuadraticBezier2.h"

namespace kelpo {
namespace {

TEST(Bezier2, IsMeasuredAndCutByItsLength) {
  const Bezier2 arc({{0, 0}, {1, 2}, {2, 0}});
  EXPECT_EQ(arc.Position(0.5f), Vector2(1, 1));
  EXPECT_EQ(arc.Position(2), Vector2(2, 0));
  EXPECT_EQ(arc.Tangent(0.5f), Vector2(1, 0));
  EXPECT_EQ(arc.Normal(0.5f), Vector2(0, -1));
  const float length = arc.Length();
  EXPECT_NEAR(length, 2.9577f, 0.001f);
  EXPECT_NEAR(arc.Parametrize(length / 4, length), 0.19f, 0.01f);
  EXPECT_EQ(Bezier2({{0, 0}, {3, 4}}).Length(64, 0.5f), 2.5f);

  const auto points = arc.Points(0.1f);
  EXPECT_EQ(points.size(), 29u);
  for (std::size_t i = 1; i < points.size(); ++i)
    EXPECT_NEAR(Vector2::Distance(points[i - 1], points[i]), length / 28, 0.03f);
  EXPECT_EQ(arc.Points(9).size(), 2u);

  const auto [first, second] = arc.Split(0.5f);
  EXPECT_EQ(first.Control[1], Vector2(0.5f, 1));
  EXPECT_EQ(second.Control[0], arc.DeCasteljau(0.5f));
  EXPECT_THROW(Bezier2({{0, 0}}), std::invalid_argument);
}

TEST(QuadraticBezier2, FindsWhatIsNear) {
  const QuadraticBezier2 arc{{0, 0}, {1, 2}, {2, 0}}, line{{0, 0}, {1, 0}, {2, 0}};
  EXPECT_NEAR(arc.Length(), 2.95789f, 0.0001f);
  EXPECT_EQ(line.Length(), 2);
  EXPECT_EQ(arc.Closest({1, 3}), Vector2(1, 1));
  EXPECT_EQ(line.Closest({0.5f, 3}), Vector2(0.5f, 0));
  EXPECT_TRUE(arc.Intersects({1, 0}, {1, 2}));
  EXPECT_FALSE(arc.Intersects({1, 0}, {1, 0.5f}));
  EXPECT_TRUE(line.Intersects({1, -1}, {1, 2}));
}

}  // namespace
}  // namespace kelpo
