#include <gtest/gtest.h>

#include <stdexcept>
#include <string>
#include <vector>

#include "foundation/CoroutineManagerBase.h"

namespace kelpo {
namespace {

class CoroutineManagerTest : public testing::Test {
 protected:
  // Runs frames of this length until the log has grown; returns how many it took, or 0 if it never grew.
  int FramesUntilNext(float deltaTime) {
    const std::size_t before = log.size();
    for (int frame = 1; frame <= 100; ++frame) {
      coroutines.Update(deltaTime);
      if (log.size() > before) return frame;
    }
    return 0;
  }

  Coroutine Say(std::string word, std::vector<float> waits) {
    for (float wait : waits) {
      log += word + " ";
      co_yield wait;
    }
    log += word + ". ";
  }

  CoroutineManagerBase coroutines;
  std::string log;
};

Generator<float> HalfAndQuarter() {
  co_yield 0.5f;
  co_yield 0.25f;
}

Generator<float> Nothing() { co_return; }

TEST_F(CoroutineManagerTest, WaitsForTheYieldedTime) {
  coroutines.RunCoroutine(Say("a", {1, 0, -5, 0.5f}));

  EXPECT_EQ(log, "a ");  // the first step runs inside the call
  EXPECT_EQ(FramesUntilNext(0.4f), 3);
  EXPECT_EQ(FramesUntilNext(0.4f), 1);
  EXPECT_EQ(FramesUntilNext(0), 1);
  EXPECT_EQ(FramesUntilNext(0.4f), 2);
  EXPECT_EQ(log, "a a a a a. ");
  EXPECT_EQ(FramesUntilNext(0.4f), 0);
}

TEST_F(CoroutineManagerTest, ListsRunningRoutines) {
  const auto brief = coroutines.RunCoroutine(Say("a", {1}));
  const auto lasting = coroutines.RunCoroutine(Say("b", {9}));
  EXPECT_EQ(coroutines.Processes(), (std::vector{brief, lasting}));
  coroutines.Update(1);
  EXPECT_EQ(coroutines.Processes(), std::vector{lasting});

  log.clear();
  Iterate(Say("c", {10, 10}));  // without a manager, and without waiting
  EXPECT_EQ(log, "c c c. ");
}

TEST_F(CoroutineManagerTest, WaitsForAYieldedSequence) {
  coroutines.RunCoroutine([this]() -> Coroutine {
    co_yield HalfAndQuarter();
    log += "both ";
    co_yield Nothing();
    log += "none ";
  });

  EXPECT_EQ(FramesUntilNext(0.25f), 3);
  EXPECT_EQ(FramesUntilNext(0.25f), 1);
}

TEST_F(CoroutineManagerTest, WaitsForAnotherRoutine) {
  auto first = coroutines.RunCoroutine(Say("first", {1, 1}));
  coroutines.RunCoroutine([this, first]() -> Coroutine {
    co_yield coroutines.WaitForCoroutine(first);
    log += "second ";
    co_yield coroutines.WaitForCoroutine(first);
    log += "at once ";
  });
  for (int frame = 0; frame < 6; ++frame) coroutines.Update(0.5f);

  EXPECT_EQ(log, "first first first. second at once ");
}

TEST_F(CoroutineManagerTest, CanWaitForARoutineInItsLastStep) {
  std::shared_ptr<CoroutineProcess> first = coroutines.RunCoroutine([&]() -> Coroutine {
    co_yield 5;
    coroutines.RunCoroutine([&]() -> Coroutine {
      co_yield coroutines.WaitForCoroutine(first);
      log += "second ";
    });
  });
  coroutines.Update(5);
  EXPECT_EQ(FramesUntilNext(0), 1);
}

TEST_F(CoroutineManagerTest, InvokesDelayedActionsInALaterFrame) {
  coroutines.WaitAndInvoke(-1, [this] { log += "now "; });
  coroutines.WaitAndInvoke(1, [this] { log += "killed "; })->Kill();
  EXPECT_TRUE(coroutines.WaitAndInvoke(1, nullptr)->IsDone());
  EXPECT_TRUE(log.empty());

  coroutines.Update(2);
  EXPECT_EQ(log, "now ");
}

TEST_F(CoroutineManagerTest, StartsARoutineOnce) {
  Coroutine routine = Say("a", {1});
  auto process = coroutines.RunCoroutine(routine, 1);

  EXPECT_EQ(coroutines.RunCoroutine(routine, 2), process);
  EXPECT_EQ(process->Tag(), 1u);
  EXPECT_EQ(log, "a ");
  EXPECT_THROW(coroutines.RunCoroutine(Coroutine()), std::invalid_argument);
}

TEST_F(CoroutineManagerTest, KillsRoutinesByTag) {
  const auto tag = coroutines.NewCoroutineTag();
  Coroutine killed = Say("a", {0, 0});
  coroutines.RunCoroutine(killed, tag, [this] { log += "killed a "; });
  coroutines.RunCoroutine(Say("b", {0, 0}), tag, [this] {
    log += "killed b ";
    coroutines.KillCoroutines(1);  // nothing is killed twice
  });
  coroutines.RunCoroutine(Say("c", {0}));
  log.clear();

  coroutines.KillCoroutines(tag);
  coroutines.KillAllCoroutines();
  coroutines.Update(0);
  coroutines.RunCoroutine(killed);
  EXPECT_EQ(log, "killed a killed b ");
}

// A routine's captures are released as soon as it ends, but not while it runs.
TEST_F(CoroutineManagerTest, ARoutineMayKillItself) {
  const auto tag = coroutines.NewCoroutineTag();
  auto held = std::make_shared<std::string>("held");
  std::weak_ptr<std::string> watch = held;
  auto process = coroutines.RunCoroutine(
      [this, tag, held = std::move(held)]() -> Coroutine {
        co_yield 0;
        coroutines.KillCoroutines(tag);
        log += *held;
        co_yield 0;
        log += "never ";
      },
      tag);

  coroutines.Update(0);
  EXPECT_TRUE(process->IsDone());
  EXPECT_TRUE(watch.expired());
  coroutines.Update(0);
  EXPECT_EQ(log, "held");
}

TEST_F(CoroutineManagerTest, RoutinesStartedInAFrameWaitForTheNext) {
  coroutines.RunCoroutine([this]() -> Coroutine {
    co_yield 0;
    for (int i = 0; i < 100; ++i) coroutines.RunCoroutine(Say("new", {0}));  // during Update's loop
  });
  coroutines.Update(0);
  EXPECT_EQ(log.size(), 100 * std::string("new ").size());
}

TEST_F(CoroutineManagerTest, AnErrorEndsTheRoutineAndTheFrame) {
  coroutines.RunCoroutine(Say("a", {0}));
  coroutines.RunCoroutine([]() -> Coroutine {
    co_yield 0;
    throw std::runtime_error("broken");
  });

  EXPECT_THROW(coroutines.Update(0), std::runtime_error);
  EXPECT_EQ(log, "a ");
  coroutines.Update(0);
  EXPECT_EQ(log, "a a. ");
}

TEST_F(CoroutineManagerTest, NoTimePassesWhilePaused) {
  coroutines.RunCoroutine(Say("a", {1}));
  coroutines.Update(0.5f);
  coroutines.SetPaused(true);
  coroutines.Update(9);
  coroutines.SetPaused(false);
  EXPECT_EQ(coroutines.LastDeltaTime(), 0.5f);
  EXPECT_EQ(FramesUntilNext(0.5f), 1);

  auto process = coroutines.RunCoroutine(Say("b", {0}));
  coroutines.Dispose();
  coroutines.Update(9);
  EXPECT_TRUE(process->IsDone());
  EXPECT_EQ(log, "a a. b ");
}

}  // namespace
}  // namespace kelpo
