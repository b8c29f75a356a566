#include <gtest/gtest.h>

#include "app/fixtures/MenuGame.h"

namespace kelpo {
namespace {

// Each of a room's contexts takes a frame to start.
TEST(GameViewController, ShowsTheNextRoomWithoutWaitingForFrames) {
  MenuGame game;
  game.Rooms.RoomJoin(RoomTypeCode::Meta);
  int frames = 0;  // that the player sees
  for (; frames < 20 && game.Hand.FindOrNull("TitleScreen") == nullptr; ++frames) {
    game.RunFrame();
    for (int extra = 0; extra < 20 && game.Stage.RunsExtraFrames; ++extra) {
      game.Server->Run({});
      game.Stage.RunFrame({});
    }
  }
  EXPECT_LE(frames, 3);
  EXPECT_FALSE(game.Stage.RunsExtraFrames);
}

TEST(GameViewController, ShowsTheQueueWithThePlayerInIt) {
  MenuGame game;
  game.Network.Clock = &game.Clock;
  game.Network.Usual->Delay = [] { return TimeSpan(50ms); };
  game.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
  game.RunUntil([&] { return game.Hand.FindOrNull("LoadingScreen") == nullptr; });
  EXPECT_NE(game.Hand.FindOrNull("PlayerInfo"), nullptr);
}

}  // namespace
}  // namespace kelpo
