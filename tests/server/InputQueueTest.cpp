#include <fmt/ranges.h>
#include <gtest/gtest.h>

#include "server/InputQueue.h"

namespace kelpo {
namespace {

struct Tick {
  int Arrived;          // this many inputs: "a", "b" and so on
  std::string Applied;  // with a space between two inputs, unless they are merged
  int TicksBehind = 0;
  int SkippedTicks = 0;  // before this one
};

TEST(InputQueue, LetsPlayersCatchUpAfterAPause) {
  const std::pair<const char*, std::vector<Tick>> pauses[] = {
      {"none", {{1, "a"}, {1, "b"}}},
      {"none, but too many inputs", {{5, "abcd"}, {1, "e"}, {1, "f"}}},
      {"of the network", {{0, ""}, {0, ""}, {3, "a b c"}, {1, "d"}}},
      {"of the server, which then computes all ticks", {{4, "a", 3}, {0, "b", 2}, {0, "c", 1}, {0, "d"}}},
      {"of the server, which skips ticks", {{4, "a b c d", 0, 3}, {1, "e"}}},
      {"of both", {{0, ""}, {6, "a b c d", 1, 2}, {0, "e"}, {0, "f"}}},
      {"too long", {{0, "", 0, 100}, {25, "abcd e f g h i j k l m n o p q r s t u v w x"}, {0, "y"}}},
  };
  for (const auto& [pause, ticks] : pauses) {
    SCOPED_TRACE(pause);
    InputQueue queue;
    std::uint8_t next = 'a';
    for (const Tick& tick : ticks) {
      for (int i = 0; i < tick.Arrived; ++i) queue.Add(List<Bytes>(1, Bytes(1, next++)));
      queue.SkipTicks(tick.SkippedTicks);
      std::vector<std::string> applied;
      for (const List<Bytes>& input : queue.Take(tick.TicksBehind)) {
        std::string& letters = applied.emplace_back();
        for (const Bytes& event : input) letters += char(event[0]);
      }
      EXPECT_EQ(fmt::format("{}", fmt::join(applied, " ")), tick.Applied);
    }
  }
}

}  // namespace
}  // namespace kelpo
