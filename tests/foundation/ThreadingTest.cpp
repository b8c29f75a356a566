#include <gmock/gmock.h>

#include <latch>
#include <thread>

#include "foundation/Concurrent.h"
#include "foundation/DelayedAction.h"
#include "foundation/FixedConcurrentQueue.h"
#include "foundation/InterlockedEx.h"
#include "foundation/SafeDisposable.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

void OnThreads(int count, const std::function<void()>& work) {
  std::vector<std::jthread> threads;
  for (int i = 0; i < count; ++i) threads.emplace_back(work);
}

TEST(Concurrent, IsThreadSafe) {
  ConcurrentList<int> list;
  ConcurrentHashSet<int> set;
  OnThreads(4, [&] {
    for (int i = 0; i < 500; ++i) {
      TryAddIfNotExists(list, i % 50);
      set.Write([&](auto& items) { items.insert(i); });
    }
  });
  EXPECT_EQ(list.Copy().size(), 50u);
  EXPECT_EQ(set.Read([](const auto& items) { return items.size(); }), 500u);
}

TEST(FixedConcurrentQueue, DropsTheOldestItems) {
  FixedConcurrentQueue<int> queue(3);
  for (int i = 1; i <= 5; ++i) queue.Enqueue(i);
  EXPECT_EQ(queue.TryDequeue(), 3);
  EXPECT_EQ(queue.TryDequeue(), 4);
  EXPECT_EQ(queue.TryDequeue(), 5);
  EXPECT_EQ(queue.TryDequeue(), std::nullopt);
}

TEST(InterlockedEx, ExchangesOnlyIfTheConditionHolds) {
  std::atomic<int> number = 7;
  EXPECT_TRUE(ExchangeIfGreaterThan(number, 5));
  EXPECT_FALSE(ExchangeIfGreaterThan(number, 5));
  EXPECT_EQ(number, 5);
  EXPECT_FALSE(ExchangeIfLessThan(number, 5, 9));
  EXPECT_FALSE(DecrementTo(number, 5));

  number = 0;
  OnThreads(4, [&] {
    while (IncrementTo(number, 1000)) {
    }
  });
  EXPECT_EQ(number, 1000);
}

TEST(SafeDisposable, DisposesOnce) {
  struct Link : SafeDisposable {
    std::atomic<int> Ended = 0;
    void OnDispose() override { ++Ended; }
  } link;
  EXPECT_FALSE(link.WaitDispose(2ms, 1ms));
  OnThreads(4, [&] { link.Dispose(); });
  EXPECT_EQ(link.Ended, 1);
  EXPECT_FALSE(link.IsUndisposed());
  EXPECT_TRUE(link.WaitDispose(1h, 1h));
  EXPECT_FALSE(link.WaitDispose(0ms, 1h));
}

TEST(DelayedAction, RunsOrIsCancelled) {
  std::latch done(1);
  std::atomic<std::uint64_t> finalized = 0;
  bool isCancelledRun = false;
  {
    const DelayedAction late = DelayedAction::Schedule(1h, [&] { isCancelledRun = true; });
    const DelayedAction soon = DelayedAction::Schedule(
        1ms, [] {},
        [&](std::uint64_t id) {
          finalized = id;
          done.count_down();
        });
    done.wait();
    EXPECT_EQ(finalized, soon.Id());
  }
  EXPECT_FALSE(isCancelledRun);
}

TEST(DelayedAction, LogsErrors) {
  const TestLog log;
  std::latch started(1);
  {
    const DelayedAction action = DelayedAction::Schedule(0ms, [&] {
      started.count_down();
      throw std::runtime_error("no such door");
    });
    started.wait();
  }
  EXPECT_THAT(log.Lines(), ElementsAre("Error DelayedAction: A delayed action failed. (no such door)"));
}

}  // namespace
}  // namespace kelpo
