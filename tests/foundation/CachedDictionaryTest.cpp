#include <gtest/gtest.h>

#include <future>
#include <string>
#include <thread>

#include "foundation/CachedDictionary.h"
#include "foundation/CachedValue.h"

namespace kelpo {
namespace {

TEST(PreciseDateTime, IsUtcAndNeverGoesBack) {
  const DateTime first = PreciseDateTime().Now();
  EXPECT_LT(std::chrono::abs(Calendar::now() - first), 1min);
  EXPECT_GE(PreciseDateTime().Now(), first);
}

TEST(CachedValue, CallsTheSourceAgainAfterTheTimeout) {
  int asked = 0;
  CachedValue<int> lasting(TimeSpan::max(), [&] { return ++asked; });
  EXPECT_EQ(lasting.Value(), 1);
  EXPECT_EQ(lasting.Value(), 1);

  CachedValue<int> brief(1ms, [&] { return ++asked; });
  EXPECT_EQ(brief.Value(), 2);
  std::this_thread::sleep_for(2ms);
  EXPECT_EQ(brief.Value(), 3);
}

TEST(TimeoutDictionary, DropsOnlyExpiredEntries) {
  TimeoutDictionary<std::string, int> map;
  map.Add("brief", 1, 1ms);
  map.Add("renewed", 1, 1ms);
  map.Add("lasting", 2, 1h);
  map.Add("forever", 3, map.Forever);
  map.Add("removed", 4, 1h);
  EXPECT_THROW(map.Add("lasting", 5, 1ms), std::invalid_argument);  // the entry keeps its timeout
  map.Remove("removed");

  std::this_thread::sleep_for(5ms);
  map.Add("renewed", 5, 1h);
  EXPECT_EQ(map.TryGetValue("renewed"), 5);
  EXPECT_EQ(map.TryGetValue("brief"), std::nullopt);
  EXPECT_EQ(map.TryGetValue("removed"), std::nullopt);
  EXPECT_EQ(map.TryGetValue("lasting"), 2);
  EXPECT_EQ(map.TryGetValue("forever"), 3);
}

TEST(CachedDictionary, DoesNotCacheEmptyResults) {
  int asked = 0;
  CachedDictionary<int, int> squares([&](int key) {
    ++asked;
    return key < 0 ? std::nullopt : std::optional(key * key);
  });
  EXPECT_EQ(squares[3], 9);
  EXPECT_EQ(squares[3], 9);
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(squares[-1], std::nullopt);
  EXPECT_EQ(squares[-1], std::nullopt);
  EXPECT_EQ(asked, 3);
}

TEST(CachedDictionary, RemovesAResultThatIsBeingComputed) {
  int asked = 0;
  std::future<void> removed;
  std::optional<CachedDictionary<int, int>> versions;
  versions.emplace([&](int key) {
    if (++asked == 1) {
      removed = std::async(std::launch::async, [&, key] { versions->Remove(key); });
      removed.wait_for(20ms);  // Remove waits for this getter
    }
    return std::optional(asked);
  });
  EXPECT_EQ((*versions)[7], 1);
  removed.wait();
  EXPECT_EQ((*versions)[7], 2);
}

}  // namespace
}  // namespace kelpo
