#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/PathSeparator.h"

namespace kelpo {
namespace {

constexpr auto Back = PathSeparator::BackSlash;
constexpr auto Forward = PathSeparator::ForwardSlash;

TEST(NormalizeSeparators, ReplacesAllSeparatorsAndFixesTheEnd) {
  EXPECT_EQ(NormalizeSeparators("a\\b", Forward, true), "a/b/");
  EXPECT_EQ(NormalizeSeparators("a/b/", Back, false), "a\\b");
  EXPECT_EQ(NormalizeSeparators("a//", Forward, false), "a/");
  EXPECT_THROW(NormalizeSeparators("", Forward, false), std::invalid_argument);
}

TEST(GetRelativeFilePath, ReturnsThePathFromFolderToFile) {
  EXPECT_EQ(GetRelativeFilePath("/data/maps/a b.json", "/data/sounds", Forward), "../maps/a b.json");
  EXPECT_EQ(GetRelativeFilePath("/data/maps/new", "/data/", Back), "maps\\new\\");
  EXPECT_EQ(GetRelativeFilePath("/data/v1.2\\new", "/data/", Forward), "v1.2/new/");
  EXPECT_THROW(GetRelativeFilePath("maps/a.json", "/data", Forward), std::invalid_argument);
  EXPECT_THROW(GetRelativeFilePath("/data/a.json", "", Forward), std::invalid_argument);
}

}  // namespace
}  // namespace kelpo
