#include <gtest/gtest.h>

#include "engine/input/UserInput.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "scenarios/steps/PresentationSteps.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

class TutorialViewsTest : public testing::Test {
 protected:
  TutorialViewsTest() { Run(); }

  void Run() { _match.Run(320ms); }

  Stage _stage;
  WatchedMatch _match{_stage, 7, true};
  TutorialMatchScenarioManager& _tutorial = _match.Online.Server.Add<TutorialMatchScenarioManager>();
};

TEST_F(TutorialViewsTest, PointWithAFingerUntilThePlayerHasUnderstood) {
  const Finger eyes(_stage, [](TimeSpan) {});
  _tutorial.ShowFinger({.Period = 1, .AnimationName = "Tap"});
  Run();
  EXPECT_NE(eyes.FindOrNull("Finger"), nullptr);
  _tutorial.HideFinger();
  Run();
  EXPECT_EQ(eyes.FindOrNull("Finger"), nullptr);
}

// Players hold the stick, the mouse button or Space while the tutorial goes on.
TEST_F(TutorialViewsTest, ChangeWhatAHeldStickDoes) {
  MatchHud& hud = *_match.Client.World.Domain.Get<MainHUDAntiCoreProxy>()->Hud;
  while (!hud.IsVisible) Run();
  hud.UseAttackStick(AttackStick::Pulled);
  for (const auto& [autoAim, manualAim] :
       {std::pair(false, true), {true, false}, {false, false}, {true, true}}) {
    _tutorial.SetAttackStyle(autoAim, manualAim);
    Run();
    EXPECT_EQ(hud.IsManualAim, manualAim);
    EXPECT_EQ(hud.IsAutoAim, autoAim && !manualAim);
  }
}

// The van drives away with the player, which takes nine seconds.
TEST_F(TutorialViewsTest, EndTheStepsOfAPlayerWhoGetsIn) {
  int walking = 0;
  const auto count = [&](const GameViewEventPlayerFootsteps& it) { walking += it.IsStart ? 1 : -1; };
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventPlayerFootsteps>(count);
  const auto& step = _match.Online.Server.Add<PlayerDisabledScenarioStep>();
  _stage.The<UserInput>().SetKey("D", true);
  while (walking == 0) Run();
  step.IsDead.Call(1);
  Run();
  EXPECT_EQ(walking, 0);
}

}  // namespace
}  // namespace kelpo
