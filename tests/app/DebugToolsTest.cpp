#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "debugging/fixtures/ToolsWindow.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(DebugTools, ShowTheStateOfAMatch) {
  const TestLog log;
  TestGame game(1, nullptr, UserRoleCode::Admin);
  ToolsWindow window(game.Stage, [&](TimeSpan time) { game.Run(time); });
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  game.Run(5s);
  // Whether there is a red line of the grid beside the player. It can share its red between two rows of
  // pixels, and some of it can be covered.
  const auto seesGrid = [&] {
    const Camera& camera = *game.Stage.The<Painter>().MainCamera();
    const Vector2 middle = camera.Area().Center();
    const Image picture = game.Look();
    int redPoints = 0;
    for (int i = 0; i < 40; ++i) {
      const Vector2 pixel = camera.ToScreen({middle.x - 0.1f * float(i), std::round(middle.y)});
      const Pixel& found = picture.At(int(pixel.x), picture.Height() - 1 - int(pixel.y));
      if (found.Red - found.Green > 60) ++redPoints;
    }
    return redPoints > 20;
  };

  window.PressF1();
  EXPECT_THAT(window.Categories(), ElementsAre("debug info", "Common", "Players", "PlayerEquipment"));
  for (const char* tool : {"ShowPing",
                           "ShowFPS",
                           "Common",
                           "ShowObstacles",
                           "ShowTraps",
                           "ShowZombieMultiplier",
                           "Players",
                           "ShowHealth",
                           "ShowDamage",
                           "ShowHits",
                           "Next",
                           "Next",
                           "Next",
                           "Next",
                           "PlayerShape",
                           "ShowRadius",
                           "ShowServerPosition",
                           "ShowAttackCone",
                           "Zombies",
                           "ShowHealth",
                           "ShowSpeed",
                           "ZombieShape",
                           "ShowRadius",
                           "ShowMoveDirection"})
    window.Tap(tool);
  EXPECT_THAT(window.Categories(), ElementsAre("PlayerEquipment", "PlayerShape", "Zombies", "ZombieShape"));
  EXPECT_THAT(window.Buttons(), ElementsAre("ShowRadius on", "ShowAttackRadius off", "ShowMoveDirection on"));
  const auto pictures = std::filesystem::path(PROGRAM_BUNDLE).parent_path() / "pictures";
  game.Look().Save(pictures / "match_tools_open.png");
  window.PressF1();
  game.Run(1s);
  EXPECT_FALSE(seesGrid());
  game.Look().Save(pictures / "match_tools.png");

  window.PressF1();
  window.Tap("Common");
  window.Tap("ShowGrid");
  EXPECT_TRUE(seesGrid());
  EXPECT_THAT(log.Complaints(),  // only what every match logs
              testing::Each(testing::AnyOf(HasSubstr("!!!Bad Connection!!! False"),
                                           HasSubstr("Warm up is done!"), HasSubstr("BotEntity"))));
}

}  // namespace
}  // namespace kelpo
