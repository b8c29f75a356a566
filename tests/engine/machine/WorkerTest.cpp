#include <gtest/gtest.h>

#include <vector>

#include "engine/machine/Worker.h"

namespace kelpo {
namespace {

TEST(Worker, DoAllReturnsWhenEachNumberIsDoneOnce) {
  Worker threads(3);
  for (std::size_t count = 0; count < 300; ++count) {
    std::vector<int> calls(count % 30);  // not atomic: the thread sanitizer reports a missing wait
    threads.DoAll(calls.size(), [&](std::size_t i) { ++calls[i]; });
    EXPECT_EQ(calls, std::vector(calls.size(), 1));
  }
}

}  // namespace
}  // namespace kelpo
