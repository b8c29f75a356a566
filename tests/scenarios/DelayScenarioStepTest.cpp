#include <gtest/gtest.h>

#include "match/fixtures/TestMatch.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/steps/GoalSteps.h"

namespace kelpo {
namespace {

TEST(DelayScenarioStep, LeavesPlayersTheTimeToRead) {
  TestMatch world;
  RegisterScenarioTypes();
  auto& step = world.Add<DelayScenarioStep>();
  bool isOver = false;
  step.OnFinished = [&] { isOver = true; };
  step.SetupTargetDelay(2);
  step.Start();
  world.Run(1800ms);
  EXPECT_FALSE(isOver);
  world.Run(400ms);
  EXPECT_TRUE(isOver);
}

}  // namespace
}  // namespace kelpo
