#include <gtest/gtest.h>

#include <stdexcept>
#include <thread>
#include <vector>

#include "machine/Worker.h"

namespace kelpo {
namespace {

TEST(Worker, DoAllReturnsWhenEachNumberIsDoneOnce) {
  for (const int count : {0, 3}) {
    Worker threads(count);
    for (std::size_t jobs = 0; jobs < 300; ++jobs) {
      std::vector<int> calls(jobs % 30);  // not atomic: the thread sanitizer reports a missing wait
      threads.DoAll(calls.size(), [&](std::size_t i) { ++calls[i]; });
      EXPECT_EQ(calls, std::vector(calls.size(), 1));
    }
  }
}

TEST(Worker, WithoutThreadsTheCallerDoesTheWorkAtOnce) {
  Worker none(0);
  std::thread::id worker;
  none.Do([&] { worker = std::this_thread::get_id(); }).get();
  EXPECT_EQ(worker, std::this_thread::get_id());
  EXPECT_THROW(none.Do([] { throw std::runtime_error("failed"); }).get(), std::runtime_error);
}

}  // namespace
}  // namespace kelpo
