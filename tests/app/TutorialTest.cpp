#include <gmock/gmock.h>

#include "app/fixtures/Newcomer.h"
#include "app/fixtures/TestGame.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// On a phone. EveningTest plays it with keyboard and mouse.
TEST(Tutorial, CanBeFinishedByItsHintsOnAPhone) {
  const TestLog log;
  TestGame game;
  game.Player.PlaysAgain = false;
  game.Player.Machine.System = MachineKind::Android;
  Newcomer newcomer(game.Stage, game.Player.Client, [&](TimeSpan time) { game.Run(time); }, true);
  ASSERT_TRUE(game.RunUntil([&] { return newcomer.IsPlaying(); }));
  for (int i = 0; i < 1500 && newcomer.IsPlaying(); ++i) newcomer.Act();
  EXPECT_FALSE(newcomer.IsPlaying()) << "The newcomer is stuck at the hint \"" << newcomer.Hint() << "\"";
  EXPECT_TRUE(game.RunUntil([&] { return newcomer.Sees("MatchmakingScreen"); }));
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(testing::HasSubstr("Warm up is done!"),
                                                     testing::HasSubstr("OnSetTutorialShown true")));
}

}  // namespace
}  // namespace kelpo
