#include <gmock/gmock.h>

#include "foundation/Buffer.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(Buffer, AddsFindsAndRemovesItems) {
  Buffer<int> buffer = {4, 7, 4};
  buffer.AddUniqueOrIgnore(7);
  EXPECT_THROW(buffer.AddUnique(7), std::logic_error);
  buffer.AddUnique(5);
  buffer.AddRange(buffer);
  EXPECT_THAT(buffer, ElementsAre(4, 7, 4, 5, 4, 7, 4, 5));

  buffer.Remove(4);
  buffer.Remove(9);
  buffer.RemoveAt(1);
  EXPECT_EQ(buffer.Pop(), 5);
  buffer.RemoveAll([](int item) { return item == 4; });
  EXPECT_THAT(buffer, ElementsAre(7, 5, 7));
  EXPECT_THROW(buffer.RemoveAt(3), std::out_of_range);
  EXPECT_THROW(Buffer<int>().Pop(), std::out_of_range);
}

}  // namespace
}  // namespace kelpo
