#include <gmock/gmock.h>

#include "app/fixtures/MenuGame.h"
#include "engine/widgets/Label.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// The profile contains what the reward cards show.
TEST(Chests, GiveTheRewardsTheyShow) {
  const TestLog log;
  MenuGame game;
  game.Tap("Chests");
  game.Player.Client.Api.CC_HandChest();
  game.Run(1s);
  const int kelpos = game.Profile().SoftCurrency;
  const auto best = [&]() -> SceneObject& { return *game.Hand.Find("Chests").Children()[2]; };
  EXPECT_EQ(best().Find("Badge/Text")->Get<Label>()->Text(), "1");
  const Vector2 chest = Finger::MiddleOf(best());
  for (int i = 0; i < 2; ++i) game.Hand.Tap(chest);  // a double tap opens it
  game.Wait("Count");
  // The first reward of this chest is always kelpos.
  EXPECT_EQ(game.Hand.Find("Count").Get<Label>()->Text(),
            "x" + std::to_string(game.Profile().SoftCurrency - kelpos));
  while (game.Hand.FindOrNull("Collect") == nullptr) game.Tap("SingleReward");
  game.Tap("Collect");
  EXPECT_EQ(best().Find("Badge/Text")->Get<Label>()->Text(), "");
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
