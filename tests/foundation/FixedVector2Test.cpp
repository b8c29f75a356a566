#include <gtest/gtest.h>

#include "foundation/FixedVector2.h"
#include "foundation/Vector2Extention.h"

namespace kelpo {
namespace {

TEST(FixedVector2, RoundsTheSinglePrecisionProduct) {
  const std::pair<float, int> cases[] = {{0.125f, 12}, {-0.125f, -12}, {0.145f, 14},
                                         {0.155f, 16}, {1.005f, 100},  {0.135f, 14}};
  for (const auto& [value, fixed] : cases) EXPECT_EQ(FixedVector2::FloatToFixed(value), fixed) << value;
  EXPECT_TRUE(FixedVector2::ToVector2({250, -3}).Equals({2.5f, -0.03f}));
}

TEST(Vector2Extention, RoundsToDigits) {
  EXPECT_TRUE(ExtensionVector2::Round({1.2345f, 2.5f}, 0).Equals({1, 2}));
  EXPECT_TRUE(ExtensionVector2::Round({1.2345f, 2.5f}, 2).Equals({1.23f, 2.5f}));
  EXPECT_THROW(ExtensionVector2::Round({}, 16), std::out_of_range);
}

TEST(Vector2Extention, KeepsTheDirectionOfVeryShortVectors) {
  EXPECT_EQ(Vector2Extention::Normalize({1e-06f, 0}), Vector2::Right);
  EXPECT_EQ(Vector2Extention::Normalize({}), Vector2::Zero);
  EXPECT_FLOAT_EQ(Vector2Extention::AngleInDegrees({0, 1}, {1, 0}), -90);
}

}  // namespace
}  // namespace kelpo
