#include <gtest/gtest.h>

#include <limits>
#include <string>

#include "foundation/Value.h"

namespace kelpo {
namespace {

TEST(Value, CopiesAndMovesSmallAndLargeValues) {
  Value text(std::string("a text that is longer than any place inside"));
  Value copy = text;
  Value moved = std::move(text);
  text = 7;

  EXPECT_EQ(copy.As<std::string>(), "a text that is longer than any place inside");
  EXPECT_EQ(moved, copy);
  EXPECT_EQ(text.As<int>(), 7);
  EXPECT_TRUE(Value().IsEmpty());
}

TEST(Value, ChecksItsTypeWhenRead) {
  Value number(7);

  EXPECT_EQ(number.If<float>(), nullptr);
  EXPECT_THROW(number.As<float>(), InvalidCast);
  EXPECT_THROW(Value().As<int>(), InvalidCast);
  EXPECT_FALSE(number == Value(7L));
}

TEST(Value, ComparesExactly) {
  const float nan = std::numeric_limits<float>::quiet_NaN();

  EXPECT_EQ(Value(nan), Value(nan));
  EXPECT_EQ(Value(), Value());
  EXPECT_FALSE(Value(1.0f) == Value(1.0000001f));
}

}  // namespace
}  // namespace kelpo
