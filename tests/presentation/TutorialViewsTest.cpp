#include <gtest/gtest.h>

#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

TEST(TutorialViews, PointWithAFingerUntilThePlayerHasUnderstood) {
  Stage stage;
  WatchedMatch match(stage, 7, true);
  const auto run = [&match] {
    for (int i = 0; i < 20; ++i) match.RunFrame();
  };
  auto& tutorial = match.Online.Server.Add<TutorialMatchScenarioManager>();
  run();
  const Finger eyes(stage, [](TimeSpan) {});
  tutorial.ShowFinger({.Period = 1, .AnimationName = "Tap"});
  run();
  EXPECT_NE(eyes.FindOrNull("Finger"), nullptr);
  tutorial.HideFinger();
  run();
  EXPECT_EQ(eyes.FindOrNull("Finger"), nullptr);
}

// Players hold the stick, the mouse button or Space while the tutorial goes on.
TEST(TutorialViews, ChangeWhatAHeldStickDoes) {
  Stage stage;
  WatchedMatch match(stage, 7, true);
  const auto run = [&match] {
    for (int i = 0; i < 20; ++i) match.RunFrame();
  };
  auto& tutorial = match.Online.Server.Add<TutorialMatchScenarioManager>();
  run();
  MatchHud& hud = *match.Client.World.Domain.Get<MainHUDAntiCoreProxy>()->Hud;
  while (!hud.IsVisible) run();
  hud.UseAttackStick(AttackStick::Pulled);
  for (const auto& [autoAim, manualAim] :
       {std::pair(false, true), {true, false}, {false, false}, {true, true}}) {
    tutorial.SetAttackStyle(autoAim, manualAim);
    run();
    EXPECT_EQ(hud.IsManualAim, manualAim);
    EXPECT_EQ(hud.IsAutoAim, autoAim && !manualAim);
  }
}

}  // namespace
}  // namespace kelpo
