#include <gmock/gmock.h>

#include "app/fixtures/Newcomer.h"
#include "app/fixtures/TestGame.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

struct Style {
  const char* Name;
  bool HasPhone;
  std::optional<Vector2> Post;  // see Newcomer
};

struct TutorialTest : testing::TestWithParam<Style> {};

TEST_P(TutorialTest, CanBeFinishedByItsHints) {
  const TestLog log;
  TestGame game;
  game.Player.PlaysAgain = false;
  if (GetParam().HasPhone) game.Player.Machine.System = MachineKind::Android;
  Newcomer newcomer(
      game.Stage, game.Player.Client, [&](TimeSpan time) { game.Run(time); }, GetParam().HasPhone);
  newcomer.Post = GetParam().Post;
  ASSERT_TRUE(game.RunUntil([&] { return newcomer.IsPlaying(); }));
  TimeSpan rule{};  // for which the screen says how to deliver kelpos
  for (int i = 0; i < 1500 && newcomer.IsPlaying(); ++i) {
    const DateTime start = game.Clock.Now();
    newcomer.Act();
    if (newcomer.Hint().find("kelpos to the van") != std::string::npos) rule += game.Clock.Now() - start;
  }
  EXPECT_FALSE(newcomer.IsPlaying()) << "The newcomer is stuck at the hint \"" << newcomer.Hint() << "\"";
  // The other hints end early only for players who have done what they say. This one explains what wins a
  // match, also to players who deliver by chance.
  EXPECT_GT(rule, 4s) << "too short to read 14 words";
  EXPECT_TRUE(game.RunUntil([&] { return newcomer.Sees("MatchmakingScreen"); }));
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(testing::HasSubstr("Warm up is done!"),
                                                     testing::HasSubstr("OnSetTutorialShown true")));
}

INSTANTIATE_TEST_SUITE_P(, TutorialTest,
                         testing::Values(Style{"WithAPhone", true, {}},
                                         Style{"InFrontOfTheBigZombie", true, Vector2{7.5f, 0}},
                                         Style{"WhereTheVanWillStand", false, Vector2{12.5f, 0.6f}}),
                         [](const auto& test) { return test.param.Name; });

}  // namespace
}  // namespace kelpo
