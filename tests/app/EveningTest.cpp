#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "definitions/DefinitionsDto.h"
#include "support/TestLog.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

// From the menu through the queue and a match back to the menu.
TEST(Evening, TakesNothingButTaps) {
  const TestLog log;
  TestGame game(1, [](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 10;
  });
  game.Player.IsEager = false;
  Finger finger(game.Stage, [&](TimeSpan time) { game.Run(time); });
  const auto isSeen = [&](const std::string& name) {
    return game.RunUntil([&] { return finger.Look(name) != nullptr; });
  };
  game.Run(1s);
  game.Player.Client.Rooms.RoomJoin(RoomTypeCode::Meta);  // not into the tutorial

  for (const bool isPatient : {false, true}) {
    ASSERT_TRUE(isSeen("Battle"));
    finger.Tap("Battle");
    ASSERT_TRUE(isSeen("PlayerInfo"));
    finger.Tap("Sticker");
    if (!isPatient) finger.Tap("Close");
  }
  ASSERT_TRUE(isSeen("Proceed"));
  EXPECT_EQ(game.Player.Results.size(), 1);
  game.Run(3s);  // the button comes last
  finger.Tap("Proceed");
  ASSERT_TRUE(isSeen("Battle"));

  std::vector<std::string> errors = log.Complaints();
  std::erase_if(errors, [](const std::string& line) { return line.starts_with("Warning"); });
  EXPECT_THAT(errors, testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
