#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "debugging/fixtures/ToolsWindow.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

Input& OwnInput(const AntiCore& world, std::int64_t player) {
  for (const Profile* profile : world.Domain.All<Profile>()) {
    if (profile->NetId->Id == player) return *profile->Input;
  }
  throw std::runtime_error("He isn't in this match.");
}

TEST(DebugTools, ShowWhatHappensInAMatch) {
  const TestLog log;
  TestGame game(1, nullptr, UserRoleCode::Admin);
  ToolsWindow window(game.Stage, [&] { game.RunFrame(); });
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  game.Run(5s);
  // Whether there is a red line where the grid crosses near the player.
  const auto seesGrid = [&] {
    const Camera& camera = *game.Stage.The<Painter>().MainCamera();
    const Vector2 middle = camera.Area().Center();
    const Vector2 pixel = camera.ToScreen({std::round(middle.x), std::round(middle.y)});
    const Image picture = game.Picture.Read();
    const Pixel& found = picture.At(int(pixel.x), picture.Height() - 1 - int(pixel.y));
    return found.Red - found.Green > 150;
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
  game.Save("build/test/content/pictures/match_tools_open.png");
  window.PressF1();
  game.Run(1s);
  EXPECT_FALSE(seesGrid());
  game.Save("build/test/content/pictures/match_tools.png");

  window.PressF1();
  window.Tap("Common");
  window.Tap("ShowGrid");
  EXPECT_TRUE(seesGrid());
  EXPECT_THAT(log.Complaints(),  // nothing but what every match tells
              testing::Each(testing::AnyOf(HasSubstr("!!!Bad Connection!!! False"),
                                           HasSubstr("Warm up is done!"), HasSubstr("BotEntity"))));
}

TEST(DebugTools, AreNotForPlayers) {
  const TestLog log;
  TestGame game;
  ToolsWindow window(game.Stage, [&] { game.RunFrame(); });
  game.Player.IsEager = false;
  game.Run(1s);
  window.PressF1();
  EXPECT_FALSE(window.IsOpen());

  GameServerAPI& server = game.Player.Client.Api;
  const std::int64_t id = game.Player.Client.User.UserId;
  const UserProfileEntry before = *game.Server->Store.Find(id);
  server.CC_HandChest(), server.CC_HandAllInventory(), server.CC_ResetTutorial();
  game.Run(1s);
  EXPECT_EQ(*game.Server->Store.Find(id), before);

  game.Player.Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
  ASSERT_TRUE(game.RunTo(MatchState::InProgress));
  Input& input = OwnInput(*game.World(), id);
  input.IsGdInfoEnabled = true, input.DebugDpsUpdateDelay = 3;
  game.Run(1s);
  const Input& there = OwnInput(game.Server->Matches.Of(id)->World(), id);
  EXPECT_FALSE(there.IsGdInfoEnabled);
  EXPECT_EQ(there.DebugDpsUpdateDelay, 0);
}

}  // namespace
}  // namespace kelpo
