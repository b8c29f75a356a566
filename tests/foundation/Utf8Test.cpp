#include <gtest/gtest.h>

#include "foundation/Utf8.h"

namespace kelpo {

TEST(Utf8, ConvertsToAndFromCharacters) {
  const std::u32string characters = U"aé€😀";
  EXPECT_EQ(ToCharacters("aé€😀"), characters);
  EXPECT_EQ(ToUtf8(characters), "aé€😀");
  EXPECT_EQ(ToCharacters("a\xC3(\xF0\x9F"), U"a\uFFFD(\uFFFD");
}

}  // namespace kelpo
