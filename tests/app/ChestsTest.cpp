#include <gmock/gmock.h>

#include "app/fixtures/TestGame.h"
#include "client/contexts/ChestContext.h"
#include "engine/widgets/Label.h"
#include "support/TestLog.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

// On our own server: what is on the cards is in the profile.
TEST(Chests, BringWhatTheyShow) {
  const TestLog log;
  TestGame game(1, nullptr, UserRoleCode::Admin);
  game.Player.IsEager = false;
  RoomController& rooms = game.Player.Client.Rooms;
  ASSERT_TRUE(game.RunUntil([&] { return rooms.Room() && rooms.Room()->Type() == RoomTypeCode::Tutorial; }));
  rooms.RoomJoin(RoomTypeCode::Meta);

  Finger finger(game.Stage, [&](TimeSpan time) { game.Run(time); });
  const auto wait = [&](const char* name) { game.RunUntil([&] { return finger.Look(name) != nullptr; }); };
  const auto tap = [&](const char* name) {
    wait(name);
    finger.Tap(name);
  };
  tap("Chests");
  game.Player.Client.Api.CC_HandChest();
  game.Run(1s);
  const auto& profile = *rooms.Room()->RequestContext<UserProfileContext>();
  const int kelpos = profile.SoftCurrency;
  const auto best = [&]() -> SceneObject& { return *finger.Find("Chests").Children()[2]; };
  EXPECT_EQ(best().Find("Badge/Text")->Get<Label>()->Text(), "1");
  finger.Tap(Finger::MiddleOf(best()));
  tap("Open");
  wait("Count");
  // The first reward of this chest is always kelpos.
  EXPECT_EQ(finger.Find("Count").Get<Label>()->Text(), "x" + std::to_string(profile.SoftCurrency - kelpos));
  while (finger.Look("Collect") == nullptr) tap("SingleReward");
  tap("Collect");
  EXPECT_EQ(best().Find("Badge/Text")->Get<Label>()->Text(), "0");
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
