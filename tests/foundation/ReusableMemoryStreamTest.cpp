#include <gmock/gmock.h>

#include "foundation/ReusableMemoryStream.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(ReusableMemoryStream, ReadsAndWritesItsOwnBytes) {
  using Bytes = std::vector<std::uint8_t>;
  ReusableMemoryStream stream(Bytes{1, 2, 3});
  stream.Position = 2;
  stream.Write(Bytes{7, 8});
  ReusableMemoryStream other;  // while the first one is still in use
  other.Write(Bytes{9});
  EXPECT_EQ(stream.ToArray(), (Bytes{1, 2, 7, 8}));

  stream.Position = 1;
  Bytes read(9);
  EXPECT_EQ(stream.Read(read), 3u);
  EXPECT_THAT(std::span(read).first(4), ElementsAre(2, 7, 8, 0));
  EXPECT_EQ(stream.Read(read), 0u);
  stream.SetLength(1);
  stream.Write(Bytes{5});
  EXPECT_EQ(stream.ToArray(), (Bytes{1, 5}));
}

}  // namespace
}  // namespace kelpo
