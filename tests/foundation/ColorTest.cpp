#include <gtest/gtest.h>

#include "foundation/Color.h"

namespace kelpo {
namespace {

TEST(Color, ConvertsToAndFromHsv) {
  const std::pair<Color, Vector3> cases[] = {
      {Color::Red, {0, 1, 1}},
      {Color::Magenta, {5 / 6.0f, 1, 1}},
      {{0.25f, 0.5f, 0.25f}, {1 / 3.0f, 0.5f, 0.5f}},
      {{0, 0, 4}, {2 / 3.0f, 1, 4}},  // brighter than white
      {Color::Black, {0, 0, 0}},
  };
  for (const auto& [color, hsv] : cases) {
    EXPECT_EQ(Color::RGBToHSV(color), hsv) << color.ToString();
    const Color back = Color::HSVToRGB(hsv.x, hsv.y, hsv.z);
    for (int i = 0; i < 4; ++i) EXPECT_NEAR(back[i], color[i], 1e-5f) << color.ToString();
  }
  EXPECT_EQ(Color::HSVToRGB(0, 0, 4, false), Color::White);
}

TEST(Color, CalculatesEachChannel) {
  const Color color = (Color::Red + Color::Blue * 0.5f) / 2 - Color::Clear;
  EXPECT_EQ(color, (Color{0.5f, 0, 0.25f, 0.75f}));
  EXPECT_EQ(color * Color::Blue, (Color{0, 0, 0.25f, 0.75f}));
  EXPECT_THROW(color[4], std::out_of_range);
}

}  // namespace
}  // namespace kelpo
