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

// Otherwise, players who go on shooting by hand never learn the other way, and the tutorial waits for that.
TEST(TutorialViews, EndAnAttackOfAKindThatIsNoLongerAvailable) {
  Stage stage;
  WatchedMatch match(stage, 7, true);
  const auto run = [&match] {
    for (int i = 0; i < 20; ++i) match.RunFrame();
  };
  auto& tutorial = match.Online.Server.Add<TutorialMatchScenarioManager>();
  run();
  MatchHud& hud = *match.Client.World.Domain.Get<MainHUDAntiCoreProxy>()->Hud;
  hud.IsManualAim = true;
  tutorial.SetAttackStyle(true, false);
  run();
  EXPECT_FALSE(hud.IsManualAim);
}

}  // namespace
}  // namespace kelpo
