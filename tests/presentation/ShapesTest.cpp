#include <gtest/gtest.h>

#include <algorithm>

#include "presentation/shapes/Bezier2.h"
#include "presentation/shapes/Interpolators.h"
#include "presentation/shapes/QuadraticBezier2.h"
#include "presentation/shapes/Triangulator.h"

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

TEST(Triangulate, FillsPolygonsOfAnyDirection) {
  std::vector<Vector2> hook{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}};
  for (int i = 0; i < 2; ++i, std::ranges::reverse(hook)) {
    const auto triangles = Triangulate(hook);
    ASSERT_EQ(triangles.size(), 12u);
    float area = 0;
    for (std::size_t at = 0; at < triangles.size(); at += 3) {
      const Vector2 a = hook[triangles[at]], b = hook[triangles[at + 1]] - a, c = hook[triangles[at + 2]] - a;
      area += (b.x * c.y - b.y * c.x) / 2;
    }
    EXPECT_EQ(area, 5);
  }
  EXPECT_TRUE(Triangulate({{0, 0}, {1, 1}}).empty());
}

TEST(Interpolators, ComeToTheirEnd) {
  SmoothDampInterpolator angle(0.03f);
  angle.Reset(350);
  EXPECT_GT(angle.Interpolate(10, true, 0.016f), 350);
  for (int i = 0; i < 60; ++i) angle.Interpolate(10, true, 0.016f);
  EXPECT_NEAR(angle.Interpolate(10, true, 0.016f), 370, 0.01f);

  SmoothLinearInterpolator part;
  EXPECT_EQ(part.At(5), 1);
  part.Start(5, 2);
  EXPECT_EQ(part.At(6), 0.5f);

  TargetLinearInterpolator place(0.1f);
  place.Interpolate({1, 0}, 1);
  EXPECT_EQ(place.Interpolate({1, 0}, 1.05), Vector3(0.5f, 0));
  place.Interpolate({2, 0}, 1.2);
  EXPECT_EQ(place.Interpolate({2, 0}, 1.25), Vector3(1.5f, 0));
}

}  // namespace
}  // namespace kelpo
