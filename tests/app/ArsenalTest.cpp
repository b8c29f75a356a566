#include <gmock/gmock.h>

#include "app/fixtures/MenuGame.h"
#include "app/fixtures/WholeGame.h"
#include "client/contexts/ChestContext.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/widgets/Button.h"
#include "screens/fixtures/ArsenalTiles.h"
#include "server/PlayerSession.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// Upgrades an item while there are enough kelpos, and wears it; the server keeps both.
TEST(Arsenal, SavesUpgradesAndEquipment) {
  const TestLog log;
  MenuGame game;
  const InventoryItem& hammer = **std::ranges::find(game.Profile().Items, items::Hammer, &InventoryItem::Id);
  for (int chest = 0; chest < 50 && !hammer.CanBeUpgraded; ++chest) {
    game.Player.Client.Api.CC_HandChest();
    game.Run(100ms);
    const Disposable opening =
        game.Rooms.Room()->RequestContext<ChestContext>()->OpenChest(3).Subscribe([](const auto&) {});
    game.Run(100ms);
  }

  game.Tap("Arsenal");
  game.Run(1s);
  game.Hand.Tap(Finger::MiddleOf(*game.Hand.Find("Slots").Children()[1]));  // for ultimate weapons
  game.Run(1s);
  game.Hand.Tap(Finger::MiddleOf(FindTile(game.Hand.Find("ArsenalScreen"), items::Hammer)));
  game.Wait("UpgradeButton");
  const int kelpos = game.Profile().SoftCurrency;
  int cost = 0;
  while (game.Hand.Find("UpgradeButton").Get<Button>()->IsInteractable) {
    cost += hammer.NextLevel()->KelposAmount;
    game.Tap("UpgradeButton");
    game.Tap("UpgradeButton");  // the second tap of a double tap
    game.Run(300ms);
  }
  EXPECT_GT(hammer.State()->Level, 0);
  EXPECT_EQ(game.Profile().SoftCurrency, kelpos - cost);

  game.Tap("SelectButton");
  game.Tap("BackButton");
  game.Run(1s);
  EXPECT_TRUE(hammer.IsSelected);  // set by the server's answer
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

TEST(Arsenal, SavesTheEquipmentWhenTheGameEnds) {
  WholeGame game;
  game.BeginInMenu();
  game.Hand.Tap("Arsenal");
  game.Run(1s);
  game.Hand.Tap(Finger::MiddleOf(FindTile(game.Hand.Find("ArsenalScreen"), items::Shotgun)));
  ASSERT_TRUE(game.RunTo("SelectButton"));
  game.Hand.Tap("SelectButton");

  game.Begin();  // also ends the previous game
  ASSERT_TRUE(game.RunUntil([&] { return game.Game().Client.Rooms.Room() != nullptr; }));
  EXPECT_EQ(game.Server().Find(1)->Profile()->InventorySlot->WeaponStandard, items::Shotgun);
}

TEST(Arsenal, ClosesWithItsRoom) {
  MenuGame game;
  game.Tap("Arsenal");
  game.Player.Client.Api.SendJoin(RoomTypeCode::Meta);  // the answer ends the current room
  game.Wait("TitleScreen");
  EXPECT_EQ(game.Hand.FindOrNull("ArsenalScreen"), nullptr);
}

}  // namespace
}  // namespace kelpo
