#include <gtest/gtest.h>

#include "foundation/Gradient.h"

namespace kelpo {
namespace {

TEST(Gradient, InterpolatesBetweenNodes) {
  AnimationCurve curve;
  curve.Nodes = {{0, 10}, {1, 20}, {2, 40}};
  const std::pair<float, float> cases[] = {{0.5f, 15}, {1, 20}, {1.5f, 30}, {-3, 10}, {9, 40}};
  for (const auto& [t, result] : cases) EXPECT_EQ(curve.Evaluate(t), result) << t;
}

TEST(Gradient, InterpolatesColours) {
  ColorGradient gradient;
  EXPECT_EQ(gradient.Evaluate(0.5f), (Color{0, 0, 0, 0}));
  gradient.Nodes = {{0, Color::Black.WithAlpha(0)}, {1, Color::White}};
  EXPECT_EQ(gradient.Evaluate(0.5f), (Color{0.5f, 0.5f, 0.5f, 0.5f}));
  EXPECT_EQ(gradient.Evaluate(7), Color::White);
}

}  // namespace
}  // namespace kelpo
