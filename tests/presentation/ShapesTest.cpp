#include <gtest/gtest.h>

#include <algorithm>

#include "engine/picture/LineRenderer.h"
#include "engine/stage/Stage.h"
#include "presentation/Pictures.h"
#include "presentation/shapes/Bezier2.h"
#include "presentation/shapes/FlatShape.h"
#include "presentation/shapes/Interpolators.h"
#include "presentation/shapes/QuadraticBezier2.h"
#include "presentation/shapes/Triangulator.h"

namespace kelpo {
namespace {

TEST(Bezier2, ComputesLengthsAndSplits) {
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
  EXPECT_EQ(PerkCurve({}, {2e7f, 0}).Points(0.06f).size(), 1000u);

  const auto [first, second] = arc.Split(0.5f);
  EXPECT_EQ(first.Control[1], Vector2(0.5f, 1));
  EXPECT_EQ(second.Control[0], arc.DeCasteljau(0.5f));

  std::vector<Vector2> places{{0, 0}, {0, 5}, {0, 0}};
  arc.GetPositions(places);
  EXPECT_EQ(places, (std::vector<Vector2>{{0, 0}, {1, 6}, {2, 0}}));

  EXPECT_EQ(Bezier2(Bezier2::CUBIC).Control, std::vector<Vector2>(4));
  EXPECT_THROW(Bezier2({{0, 0}}), std::invalid_argument);
  for (const int degree : {-1, 0, 32}) EXPECT_THROW(Bezier2{degree}, std::invalid_argument);
}

TEST(CubicRoots, AreZerosOfThePolynomial) {
  EXPECT_EQ(CubicValue(1, -6, 11, -6, 4), 6);
  for (const double d : {-6, 0, 5}) {
    for (const double root : CubicRoots(1, -6, 11, d)) EXPECT_NEAR(CubicValue(1, -6, 11, d, root), 0, 1e-9);
  }
}

TEST(QuadraticBezier2, ComputesLengthNearestPointAndIntersections) {
  const QuadraticBezier2 arc{{0, 0}, {1, 2}, {2, 0}}, line{{0, 0}, {1, 0}, {2, 0}};
  EXPECT_NEAR(arc.Length(), 2.95789f, 0.0001f);
  EXPECT_EQ(line.Length(), 2);
  EXPECT_EQ(arc.Closest({1, 3}), Vector2(1, 1));
  EXPECT_EQ(line.Closest({0.5f, 3}), Vector2(0.5f, 0));
  EXPECT_TRUE(arc.Intersects({1, 0}, {1, 2}));
  EXPECT_FALSE(arc.Intersects({1, 0}, {1, 0.5f}));
  EXPECT_TRUE(line.Intersects({1, -1}, {1, 2}));
}

TEST(Triangulate, AcceptsBothWindingOrders) {
  std::vector<Vector2> hook{{0, 0}, {3, 0}, {3, 1}, {1, 1}, {1, 3}, {0, 3}};
  for (int i = 0; i < 2; ++i, std::ranges::reverse(hook)) {
    const auto triangles = Triangulate(hook);
    ASSERT_EQ(triangles.size(), 12u);
    float area = 0;
    for (std::size_t at = 0; at < triangles.size(); at += 3) {
      const Vector2 a = hook[triangles[at]], b = hook[triangles[at + 1]] - a, c = hook[triangles[at + 2]] - a;
      area += std::abs(b.x * c.y - b.y * c.x) / 2;
    }
    EXPECT_EQ(area, 5);
  }
  EXPECT_TRUE(Triangulate({{0, 0}, {1, 1}}).empty());
}

TEST(FlatShape, IsFilledOrOutlinedOrBoth) {
  Stage stage;
  SceneObject& object = stage.Add("Cone");
  const std::vector<Vector2> square{{0, 0}, {2, 0}, {2, 2}, {0, 2}};
  FlatShape shape{.Color = Color::Red, .FillEnable = false};
  shape.ShowOn(object, {{0, 0}, {1, 0}, {0, 1}});
  shape.CornerWidth = 0.5f;
  shape.ShowOn(object, square);
  const auto& fill = *object.Get<MeshRenderer>();
  const auto& corner = *object.Get<LineRenderer>();
  EXPECT_FALSE(fill.IsOn());
  EXPECT_TRUE(corner.IsOn());
  EXPECT_EQ(corner.Bounds(), Rect(-0.25f, -0.25f, 2.5f, 2.5f));
  shape.FillEnable = true;
  shape.ShowOn(object, square);
  EXPECT_TRUE(fill.IsOn());
  EXPECT_EQ(fill.Bounds(), Rect(0, 0, 2, 2));
  EXPECT_EQ(object.Components().size(), 3u);
}

TEST(CreateQuad, IsPlacedByItsPivot) {
  const Mesh quad = CreateQuad({4, 2}, {0.5f, 0.5f});
  EXPECT_EQ(quad.Points, (std::vector<Vector2>{{-2, -1}, {2, -1}, {-2, 1}, {2, 1}}));
  EXPECT_EQ(CreateQuad({4, 2}, {0, 0}).Points.front(), Vector2(0, 0));
}

TEST(Interpolators, ReachTheirTarget) {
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
