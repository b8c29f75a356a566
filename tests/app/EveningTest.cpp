#include <gmock/gmock.h>

#include <set>

#include "app/fixtures/Newcomer.h"
#include "app/fixtures/TestGame.h"
#include "app/fixtures/WholeGame.h"
#include "definitions/DefinitionsDto.h"
#include "engine/input/UserInput.h"
#include "support/LongRun.h"
#include "support/Memory.h"
#include "support/TestLog.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

std::size_t CountColors(const Image& image) {
  std::set<std::tuple<int, int, int>> colors;
  for (int y = 0; y < image.Height(); ++y) {
    for (const Pixel& it : image.Row(y)) colors.emplace(it.Red, it.Green, it.Blue);
  }
  return colors.size();
}

// From the first picture to the first chest.
TEST(Evening, CanBePlayedByInputAlone) {
  const TestLog log;
  WholeGame game([](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 30;
    it.ChestBattlePointDefs[0].BattlePoint = 1;
  });
  // Waits for the button, checks that the screen shows more than a plain background with text, and taps.
  const auto tap = [&](const std::string& name) {
    EXPECT_TRUE(game.RunTo(name)) << name;
    game.Run(1s);
    EXPECT_GT(CountColors(game.Look()), 2000) << name;
    EXPECT_TRUE(game.Game().Stage.ShowsMenu) << name;
    game.Hand.Tap(name);
  };
  game.Begin();
  tap("Field");
  game.Game().Stage.The<UserInput>().Type("Grace");
  tap("Continue");

  Newcomer grace(game.Game().Stage, game.Game().Client, [&](TimeSpan time) { game.Run(time); }, false);
  const auto play = [&] {
    ASSERT_TRUE(game.RunUntil([&] { return grace.IsPlaying(); }));
    EXPECT_FALSE(game.Game().Stage.ShowsMenu);
    for (int i = 0; i < 1500 && grace.IsPlaying(); ++i) grace.Act();
  };
  play();  // the tutorial
  play();  // the match that follows
  for (tap("Proceed"); game.RunTo("Chests") && game.Hand.FindOrNull("Badge") == nullptr; tap("Proceed")) {
    tap("Battle");  // no chest was won yet
    play();
  }

  tap("Chests");
  ASSERT_TRUE(game.RunTo("ChestsScreen"));
  game.Run(1s);
  game.Hand.Tap(Finger::MiddleOf(*game.Hand.Find("Chests").Children()[0]));
  tap("Open");
  tap("SingleReward");
  while (game.Hand.FindOrNull("Collect") == nullptr) game.Hand.Tap("SingleReward");
  tap("Collect");
  tap("BackButton");

  tap("Battle");
  tap("Sticker");
  tap("Close");
  EXPECT_TRUE(game.RunTo("TitleScreen"));
  EXPECT_THAT(
      log.Complaints(),
      testing::Each(testing::ContainsRegex(
          "[Cc]rash reports|Analytic is turned off|Warm up is done|SetTutorialShown|Bad Connection")));
}

// LONG_RUN=7 plays for an hour.
TEST(Evening, LeaksNoMemory) {
  TestGame game(1, [](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = Times(1) > 1 ? 180 : 5;
  });
  std::vector<std::size_t> memory;
  for (int match = 0; match < Times(3); ++match) {
    ASSERT_TRUE(game.RunTo(MatchState::InProgress));
    ASSERT_TRUE(game.RunUntil([&] { return game.World() == nullptr; }));
    memory.push_back(MemoryInUse());
  }
  // The first matches fill caches and pools.
  EXPECT_LT(memory.back(), memory[memory.size() / 4] + 10'000'000) << testing::PrintToString(memory);
}

}  // namespace
}  // namespace kelpo
