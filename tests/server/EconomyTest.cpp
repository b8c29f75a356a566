#include <gmock/gmock.h>

#include "definitions/ChestDef.h"
#include "definitions/RankDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "server/Economy.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::SizeIs;

using items::Bait, items::Freeze, items::Ink, items::Pistol, items::Shotgun;
const DateTime Monday = ParseDateTime("2026-12-21T00:00:00Z");

class EconomyTest : public testing::Test {
 protected:
  int Amount(ResourceType type) const { return Player.Resources.ValueOr(type, 0); }

  const BaseDataFacade& Defs = UsePlayableSet();
  UserProfileEntry Player = Economy::NewProfile(7, "Anna", Monday);
};

TEST_F(EconomyTest, EquipsOnlyOwnedItemsThatFit) {
  InventorySlotEntry wanted{9999, Pistol, Shotgun, 0, {Ink, 999}};  // an unknown skin, a weapon as a bag, ...
  Economy::Equip(Player, wanted);
  EXPECT_EQ(Player.InventorySlot, (InventorySlotEntry{3003, 1001, Shotgun, 2005, {Bait, Freeze}}));
}

TEST_F(EconomyTest, FriendsWhoRegisterTogetherWearDifferentSkins) {
  const auto skinsOf = [](auto makeAccount) {
    std::vector<int> skins;
    for (int id = 1; id <= 5; ++id) {
      UserProfileEntry player = makeAccount(id);
      EXPECT_NE(player.Inventories.Find(player.InventorySlot->Skin), nullptr);
      skins.push_back(player.InventorySlot->Skin);
    }
    return skins;
  };
  const auto newAccount = [](int id) { return Economy::NewProfile(id, "Anna", Monday); };
  EXPECT_THAT(skinsOf(newAccount), ElementsAre(3001, 3002, 3003, 3011, 3001));

  const auto oldAccount = [&](int id) {
    const ChangedPlayableSet set(
        [](DefinitionsDto& it) { it.InitialInventoryDef->InventoryItemIds = {3001}; });
    return newAccount(id);
  };
  EXPECT_THAT(skinsOf(oldAccount), testing::Each(3001));
  const auto atNextLogin = [&](int id) {
    UserProfileEntry player = oldAccount(id);
    EXPECT_TRUE(Economy::GiveNewInitialSkins(player));
    EXPECT_FALSE(Economy::GiveNewInitialSkins(player));
    return player;
  };
  EXPECT_THAT(skinsOf(atNextLogin), ElementsAre(3001, 3002, 3003, 3011, 3001));
}

TEST_F(EconomyTest, AlwaysHasDifferentPerks) {
  const std::pair<List<int>, List<int>> wantedAndWorn[] = {{{Freeze, Freeze}, {Freeze, Bait}},
                                                           {{Bait, Bait}, {Freeze, Bait}},
                                                           {{Freeze, Bait}, {Freeze, Bait}},
                                                           {{Ink, Freeze}, {Ink, Freeze}},
                                                           {{Ink, Ink}, {Freeze, Ink}},
                                                           {{Ink}, {Ink, Freeze}},
                                                           {{}, {Bait, Freeze}}};
  Economy::GiveAllItems(Player);
  for (const auto& [wanted, worn] : wantedAndWorn) {
    UserProfileEntry player = Player;
    Economy::Equip(player, {.Perks = wanted});
    EXPECT_EQ(player.InventorySlot->Perks, worn) << testing::PrintToString(wanted);
  }
}

TEST_F(EconomyTest, AnUpgradeCostsCardsAndKelpos) {
  EXPECT_EQ(Economy::Upgrade(Player, Pistol), UpdateInventoryStatus::NoCard);
  Player.Inventories[Pistol].Cards = 3;
  EXPECT_EQ(Economy::Upgrade(Player, Pistol), UpdateInventoryStatus::NoResource);
  Player.Resources[ResourceType::Kelpos] = 60;
  EXPECT_EQ(Economy::Upgrade(Player, Pistol), UpdateInventoryStatus::Success);
  EXPECT_EQ(Player.Inventories[Pistol], (UserInventoryItemDto{1, 0, 1}));
  EXPECT_EQ(Amount(ResourceType::Kelpos), 10);

  Player.Inventories[Pistol] = {9, 0, 1000};
  for (const int item : {Pistol, Ink, -1}) {  // at the top, not owned, unknown
    EXPECT_EQ(Economy::Upgrade(Player, item), UpdateInventoryStatus::UnknownError);
  }
}

TEST_F(EconomyTest, AChestIsOpenedOnceAndContainsUsefulItems) {
  Economy economy(Rnd(1));
  EXPECT_THAT(economy.OpenChest(Player, 1), SizeIs(0));
  Player.Chests[1] = 1;
  const UserProfileEntry before = Player;
  const auto items = economy.OpenChest(Player, 1);
  EXPECT_FALSE(items.empty());
  EXPECT_FALSE(Player == before);
  EXPECT_THAT(economy.OpenChest(Player, 1), SizeIs(0));

  // With all skins and all cards of one weapon, the player gets other cards.
  Economy::GiveAllItems(Player);
  Player.Inventories[Pistol] = {9, 0, 0};
  Player.Chests[3] = 200;
  for (int i = 0; i < 200; ++i) economy.OpenChest(Player, 3);
  EXPECT_EQ(Player.Inventories[Pistol].Cards, 0);
  EXPECT_EQ(Player.Inventories[3002].Cards, 0);
}

TEST_F(EconomyTest, CardsForLevelsThatNobodyReachesAreUseful) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (ItemUpgradeDef& upgrade : it.ItemUpgradeDefs) {
      for (ItemLevelRequirements& level : upgrade.Levels) level.CardsAmount = 1'000'000'000;
    }
  });
  Economy economy(Rnd(1));
  Economy::GiveAllItems(Player);
  Player.Chests[1] = 50;
  for (int i = 0; i < 50; ++i) economy.OpenChest(Player, 1);
  EXPECT_GT(Player.Inventories[Pistol].Cards, 0);
}

TEST_F(EconomyTest, AMatchAdvancesTheChestTrackAndTheLevel) {
  Economy::Reward(Player, {.Experience = 30, .Score = 850, .TransferredKelpos = 12, .Rating = -5});
  EXPECT_THAT(Player.Chests, ElementsAre(std::pair(1, 1), std::pair(2, 1)));
  EXPECT_EQ(Amount(ResourceType::Kelpos), 12);
  EXPECT_EQ(Amount(ResourceType::Rating), 0);
  EXPECT_EQ(Amount(ResourceType::BattlePointsBP), 850);

  Economy::Reward(Player, {.Score = 1000});  // 1850: the black chest, and the next round's simple one
  EXPECT_THAT(Player.Chests, ElementsAre(std::pair(1, 2), std::pair(2, 1), std::pair(3, 1)));
  EXPECT_EQ(Amount(ResourceType::BattlePointsBP), 350);
  EXPECT_EQ(Amount(ResourceType::BattlePoints), 1850);

  Economy::Reward(Player, {.Experience = 2'000'000'000});
  EXPECT_EQ(Player.Level + 2u, Defs.PlayerLevels.size()) << "the last level has a target, too";
  EXPECT_EQ(Amount(ResourceType::Experience), Defs.PlayerLevels.back().Exp) << "menus show a full bar";
}

TEST_F(EconomyTest, ChestTrackPointsExpire) {
  const TimeSpan period = Defs.ResourceExpire->Expires[0].Period;
  Player.Resources[ResourceType::BattlePointsBP] = 50;
  EXPECT_FALSE(Economy::Expire(Player, Monday + period - 1s));
  EXPECT_TRUE(Economy::Expire(Player, Monday + 2 * period + 1s));
  EXPECT_EQ(Amount(ResourceType::BattlePointsBP), 0);
  EXPECT_EQ(Player.ResourceExpireTime.At(ResourceType::BattlePointsBP), Monday + 3 * period);

  EXPECT_TRUE(Economy::Expire(Player, Monday + 10'000 * period)) << "the clock is wrong";
  Player.Resources[ResourceType::BattlePointsBP] = 70;
  EXPECT_TRUE(Economy::Expire(Player, Monday)) << "and is set right";
  EXPECT_EQ(Player.ResourceExpireTime.At(ResourceType::BattlePointsBP), Monday + period);
  EXPECT_EQ(Amount(ResourceType::BattlePointsBP), 70);
}

TEST_F(EconomyTest, ResourcesCanBeBoundToEachOther) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.ResourceExpire->BindResources = {{ResourceType::Kelpos, {ResourceType::GoldKelpos}},
                                        {ResourceType::GoldKelpos, {ResourceType::Kelpos}},
                                        {ResourceType::Rating, {ResourceType::GoldKelpos}}};
  });
  Economy::Reward(Player, {.TransferredKelpos = 12});
  EXPECT_EQ(Amount(ResourceType::Kelpos), 12);
  EXPECT_EQ(Amount(ResourceType::GoldKelpos), 12);
  EXPECT_EQ(Amount(ResourceType::Rating), 12);
}

TEST_F(EconomyTest, SellsNothingTwiceAndLimitsTheKelposOfTheTutorial) {
  EXPECT_EQ(Economy::Buy(Player, 5), BuyTypeCode::NoResource);
  Player.Resources[ResourceType::Kelpos] = 1000;
  EXPECT_EQ(Economy::Buy(Player, 5), BuyTypeCode::Success);
  EXPECT_EQ(Economy::Buy(Player, 5), BuyTypeCode::Duplicate);
  EXPECT_EQ(Economy::Buy(Player, 6), BuyTypeCode::Error) << "the offer doesn't say how many kelpos it is";
  EXPECT_EQ(Amount(ResourceType::Kelpos), 200);

  Economy::RewardTutorial(Player, 7, 2'000'000'000);
  EXPECT_LT(Amount(ResourceType::Kelpos), 1000);
}

}  // namespace
}  // namespace kelpo
