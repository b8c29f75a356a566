#include <gtest/gtest.h>

#include "match/NamedTimers.h"
#include "match/fixtures/Garden.h"

namespace kelpo {
namespace {

struct TimersTest : testing::Test {
  void SetTime(TimeSpan now) { Match.Domain.Get<TimersService>()->GameNow = now; }

  garden::TestGarden Match;
};

TEST_F(TimersTest, ATimerMeasuresTheTimeSinceItsLastStart) {
  auto& timer = Match.Add<Timer>();
  EXPECT_FALSE(timer.IsFinished() || timer.IsInProgress());

  SetTime(1s);
  timer.Start(2s);
  const struct {
    TimeSpan now, elapsed, remained;
    float progress;
    bool isFinished;
  } rows[] = {
      {500ms, 0s, 2500ms, -0.25f, false},  // a client's clock can still be before the start
      {1s, 0s, 2s, 0, false},
      {2999ms, 1999ms, 1ms, 0.9995f, false},
      {3s, 2s, 0s, 1, true},
      {5s, 4s, 0s, 2, true},
  };
  for (const auto& row : rows) {
    SetTime(row.now);
    EXPECT_EQ(timer.Elapsed(), row.elapsed);
    EXPECT_EQ(timer.Remained(), row.remained);
    EXPECT_EQ(timer.Progress(), row.progress);
    EXPECT_EQ(timer.IsFinished(), row.isFinished);
    EXPECT_EQ(timer.IsInProgress(), !row.isFinished);
  }
  timer.Stop();
  EXPECT_FALSE(timer.IsFinished() || timer.IsInProgress());
  timer.Start(0s);
  EXPECT_TRUE(timer.IsFinished() && !timer.IsInProgress());
}

TEST_F(TimersTest, ARestartWithTheSameDurationIsOneChange) {
  auto& timer = Match.Add<Timer>();
  timer.Start(2s);
  const int before = Match.Dispatcher.Log.LastEventNumber;
  timer.Start(2s);
  ASSERT_EQ(Match.Dispatcher.Log.LastEventNumber, before + 1);
  EXPECT_EQ(ToString(Match.Dispatcher.Log.Since(before)[0]),
            "FieldChangedNetEvent[Timer id:2]: [Timer.StartRetrigger (Boolean)] true->false");
}

TEST_F(TimersTest, NamedTimersFinishWhenMoreThanTheirTimeHasPassed) {
  auto& timers = Match.Add<NamedTimers>();
  const auto cooldown = [&] { return timers.Cooldown("x", 300); };
  const auto delay = [&] { return timers.Delay("y", 500); };
  const auto finished = [&] { return timers.IsFinished("z", 100); };
  const auto inProgress = [&] { return timers.IsInProgress("z"); };
  const auto start = [&] { return timers.Start("z"), true; };
  const auto reset = [&] { return timers.Reset("z"), true; };
  const struct {
    TimeSpan now;
    std::function<bool()> ask;
    bool answer;
  } rows[] = {
      {1000ms, cooldown, true},  {1300ms, cooldown, false},
      {1301ms, cooldown, true},  {1601ms, cooldown, false},
      {1602ms, cooldown, true},  {1000ms, delay, false},
      {1500ms, delay, false},    {1501ms, delay, true},
      {1600ms, delay, false},    {2002ms, delay, true},
      {1000ms, finished, false}, {1000ms, start, true},
      {1100ms, finished, false}, {1100ms + 900us, finished, false},  // whole milliseconds
      {1101ms, finished, true},  {9000ms, inProgress, true},
      {9000ms, reset, true},     {9000ms, inProgress, false},
      {9000ms, reset, true},
  };
  for (const auto& row : rows) {
    SetTime(row.now);
    EXPECT_EQ(row.ask(), row.answer) << "row " << &row - rows;
  }
}

TEST_F(TimersTest, ARuleOnATimerFiresWhenTheClockMoves) {
  auto& lantern = Match.Place<garden::Lantern>({0, 0});
  auto& firefly = Match.Place<garden::Firefly>({0.5f, 0});

  Match.Run(1s);
  EXPECT_TRUE(lantern.IsLit);

  firefly.Position = {9, 9};
  Match.Run(1900ms);
  EXPECT_TRUE(lantern.IsLit);
  Match.Run(200ms);
  EXPECT_FALSE(lantern.IsLit);
}

}  // namespace
}  // namespace kelpo
