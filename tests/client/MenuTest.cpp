#include <algorithm>

#include "client/fixtures/ClientTest.h"
#include "client/rooms/MenuRooms.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/RankDef.h"
#include "definitions/SkinDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "foundation/TextFormat.h"
#include "protocol/Form.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using items::Hammer, items::Pistol, items::Shotgun;

// The contexts of the menu, with a scripted server.
class MenuTest : public ClientTest {
 protected:
  MenuTest() {
    _profile.Resources[ResourceType::Kelpos] = 50;
    LogIn();
  }

  template <typename TContext>
  TContext& Get() {
    return *_client.Rooms.Room()->RequestContext<TContext>();
  }
  // Sends the changed profile.
  void SendProfile() {
    _server.Send(With(&GetProfileResponse::Diff, _profile));
    Run(40ms);
  }
  void SendSchedule(int day, TimeSpan left) {
    _server.Send(With(&ScheduleLocationS2C::CurrentScheduleIndex, day,
                      &ScheduleLocationS2C::ScheduleExpiration, _clock.Now() + left));
    Run(20ms);
  }
  const InventoryItem& Item(int id) {
    const auto& items = Get<UserProfileContext>().Items;
    return **std::ranges::find(items, id, [](const auto& item) { return item->Id; });
  }

  UserProfileEntry& _profile = _server.Profile;
};

TEST_F(MenuTest, UpdatesTheProfileFromTheServer) {
  auto& profile = Get<UserProfileContext>();
  EXPECT_EQ(profile.Name(), "Ada");
  EXPECT_EQ(profile.SoftCurrency, 50);
  EXPECT_EQ(profile.TargetExperience, BaseDataFacade::Instance().PlayerLevels[2].Exp);
  EXPECT_THAT(_headless.SharedProperties, ElementsAre("kelpos 50", "battle_points 0", "gold_kelpos 0"));

  EXPECT_EQ(profile.Items.Count(), BaseDataFacade::Instance().InventoryItems.size());
  const InventoryItem& shotgun = Item(Shotgun);
  EXPECT_FALSE(shotgun.IsSelected);
  EXPECT_TRUE(Item(Pistol).IsSelected);

  _headless.SharedProperties.clear();
  _profile.Inventories[Shotgun].Cards = 3;
  _profile.InventorySlot->WeaponStandard = Shotgun;
  _profile.Level = 1000;
  SendProfile();
  EXPECT_EQ(&shotgun, &Item(Shotgun));
  EXPECT_EQ(shotgun.State()->Cards, 3);
  EXPECT_TRUE(shotgun.IsSelected);
  EXPECT_FALSE(Item(Pistol).IsSelected);
  EXPECT_EQ(profile.TargetExperience, BaseDataFacade::Instance().PlayerLevels.back().Exp);
  EXPECT_THAT(_headless.SharedProperties, IsEmpty());
}

TEST_F(MenuTest, ReportsTheResultOfRenaming) {
  std::vector<ChangeNameStatus> heard;
  const auto note = [&](ChangeNameStatus status) { heard.push_back(status); };
  const Disposable first = Get<EditProfileContext>().SetName("Bob").Subscribe(note);
  const Disposable second = Get<EditProfileContext>().SetName("Robert").Subscribe(note);
  Run(20ms);
  for (const auto status : {ChangeNameStatus::InvalidLength, ChangeNameStatus::Success}) {
    _server.Send(With(&ChangeNameOperationResponse::Status, status));
  }
  Run(40ms);
  EXPECT_THAT(heard, ElementsAre(ChangeNameStatus::InvalidLength, ChangeNameStatus::InvalidLength,
                                 ChangeNameStatus::Success, ChangeNameStatus::Success));
}

TEST_F(MenuTest, UpgradesOnceWhenPlayersTapTwice) {
  auto& profile = Get<UserProfileContext>();
  const auto tap = [&](TimeSpan pause) { profile.UpgradeItem(Shotgun), Run(pause); };
  tap(500ms);  // the server takes longer to answer
  tap(20ms);
  _server.Send(UpdateInventoryOperationResponse());
  Run(20ms);
  EXPECT_EQ(_server.TakeMessages(), ">UpdateInventoryOperationRequest <UpdateInventoryOperationResponse");
  tap(20ms);
  _server.Send(UpdateInventoryOperationResponse());
  tap(300ms);
  EXPECT_EQ(_server.TakeMessages(), ">UpdateInventoryOperationRequest <UpdateInventoryOperationResponse");
  tap(20ms);
  EXPECT_EQ(_server.TakeMessages(), ">UpdateInventoryOperationRequest");
}

TEST_F(MenuTest, CountsNotifications) {
  auto& title = Get<TitleScreenContext>();
  EXPECT_EQ(title.ArsenalNotificationCount, 0);
  EXPECT_EQ(title.RequireChestBattlePointsBP, 300);
  EXPECT_EQ(title.PlayerDescriptor->SkinDef->Id, items::Kid);

  std::vector<int> told;
  const Disposable watching =
      When(title.ArsenalNotificationCount).Subscribe([&](int count) { told.push_back(count); });
  _profile.Inventories[Shotgun] = {.Level = 0, .Cards = 2};
  _profile.Inventories[Pistol] = {.Level = 1, .Cards = 3};    // too few
  _profile.Inventories[Hammer] = {.Level = 9, .Cards = 999};  // at the highest level
  _profile.Inventories[items::Kid].Cards = 999;
  _profile.Chests = {{1, 2}, {3, 1}};
  _profile.Resources[ResourceType::BattlePointsBP] = 300;
  SendProfile();
  EXPECT_EQ(title.ArsenalNotificationCount, 1);
  EXPECT_EQ(told.back(), 1);
  EXPECT_EQ(title.ChestNotificationCount, 3);
  EXPECT_EQ(title.CurrentChestBattlePointsBP, 300);
  EXPECT_EQ(title.RequireChestBattlePointsBP, 800);
  EXPECT_EQ(title.ChestIcon(), "Chests/Gold");

  _profile.Resources[ResourceType::BattlePointsBP] = 5000;
  SendProfile();
  EXPECT_EQ(title.RequireChestBattlePointsBP, 1500);
}

// Another server's definitions may say nothing about items that can't be upgraded.
TEST_F(MenuTest, ItemsNeedNoUpgradeDefinition) {
  const ChangedPlayableSet others([](DefinitionsDto& set) {
    for (SkinDef& skin : set.SkinDefs) skin.UpgradeDefId = 0;
    for (WeaponDef& weapon : set.WeaponDefs) weapon.UpgradeDefId = 0;
  });
  EXPECT_EQ(Enter<TitleScreenContext>(RoomTypeCode::Meta).ArsenalNotificationCount, 0);
}

TEST_F(MenuTest, HidesThePlayerWhileTheEquipmentIsUnknown) {
  auto& title = Get<TitleScreenContext>();
  const auto slots = std::exchange(_profile.InventorySlot, std::nullopt);
  _profile.Chests = {{1, 2}};
  SendProfile();
  EXPECT_EQ(title.PlayerDescriptor(), nullptr);
  EXPECT_EQ(title.ChestNotificationCount, 2);
  _profile.InventorySlot = slots;
  SendProfile();
  EXPECT_EQ(title.PlayerDescriptor->SkinDef->Id, items::Kid);
}

TEST_F(MenuTest, CountsDownTheScheduleByTheServersClock) {
  const auto& title = Get<TitleScreenContext>();
  SendSchedule(1, 30900ms);
  EXPECT_EQ(title.LocationId, 2);
  EXPECT_EQ(title.LocationTimeLeft, 90);
  Run(62s);
  EXPECT_EQ(title.LocationTimeLeft, 31);  // updated every five seconds
  Run(60s);
  EXPECT_EQ(title.LocationTimeLeft, 0);

  // The server's clock is an hour ahead of ours.
  _server.Send(With(&ServerTimeS2C::ServerDatetime, _clock.Now() + 1h));
  SendSchedule(99, 1h + 10s);
  EXPECT_EQ(title.LocationTimeLeft, 70);
  EXPECT_EQ(title.LocationId, 2);
  EXPECT_EQ(Get<LocationScheduleContext>().CurrentDay, 99);
  Run(2s);
  SendSchedule(99, 2h);
  Run(4s);
  EXPECT_GT(title.LocationTimeLeft, 3600) << "the earlier countdown goes on";
}

// Menus show hours and minutes only.
TEST_F(MenuTest, DoesNotBeginADayWithoutTimeLeft) {
  const auto& schedule = Get<LocationScheduleContext>();
  for (const TimeSpan left : {TimeSpan(24h + 20ms), TimeSpan(24h), TimeSpan(23h + 59min + 30s)}) {
    SendSchedule(1, left);
    EXPECT_EQ(IntToTimeString(schedule.TimeLeft, "hh\\:mm"), "23:59");
  }
}

TEST_F(MenuTest, KnowsTodaysArenaBeforeTheServerAnswers) {
  SendSchedule(1, 5h);
  const auto& title = Enter<TitleScreenContext>(RoomTypeCode::Meta);
  EXPECT_EQ(title.LocationId, 2);
  EXPECT_GT(title.LocationTimeLeft, 0);
}

TEST_F(MenuTest, CountsDownAnewWhenTheServersClockIsSet) {
  const DateTime serversTime = _clock.Now() + 1000h;
  _profile.ResourceExpireTime[ResourceType::BattlePointsBP] = serversTime + 30s;
  _server.Send(With(&ServerTimeS2C::ServerDatetime, serversTime));
  SendProfile();
  Run(5s);
  EXPECT_EQ(Get<ChestContext>().TimeLeft, 85);
}

TEST_F(MenuTest, CountsDownAnewWhenTheBattlePointsHaveExpired) {
  _profile.ResourceExpireTime[ResourceType::BattlePointsBP] = _clock.Now() + 1h + 1s;
  SendProfile();
  EXPECT_EQ(Get<ChestContext>().TimeLeft, 3660);
}

TEST_F(MenuTest, OpensChestsInOrder) {
  auto& chests = Get<ChestContext>();
  EXPECT_EQ(chests.MaxBattlePoints, 1500);
  _profile.Chests = {{2, 5}};
  SendProfile();
  EXPECT_THAT(chests.AvailableChests(), ElementsAre(AvailableChestData{1, "Chests/Simple", "Simple", 0},
                                                    AvailableChestData{2, "Chests/Gold", "Gold", 5},
                                                    AvailableChestData{3, "Chests/Black", "Black", 0}));

  std::vector<ChestRewardData> rewards;
  std::string error;
  const auto fail = [&](const std::exception& e) { error = e.what(); };
  const Disposable first = chests.OpenChest(2).Subscribe([&](const auto& items) { rewards = items; }, fail);
  const Disposable second = chests.OpenChest(1).Subscribe([](const auto&) { FAIL(); }, fail);
  Run(20ms);
  EXPECT_EQ(_server.TakeMessages(),
            "<GetProfileResponse >ChestOpenOperationRequest >ChestOpenOperationRequest");

  _server.Send(
      With(&ChestOpenOperationResponse::Status, StatusCode::Ok, &ChestOpenOperationResponse::Items,
           {{.StuffId = 1, .Amount = 40}, {.StuffId = 12001, .Amount = 2}, {.StuffId = 601, .Amount = 1}}));
  Run(20ms);
  EXPECT_THAT(rewards,
              ElementsAre(ChestRewardData{"RESOURCE_KELPOS_NAME", "GameResources/Kelpos", 40, false,
                                          StuffTypeCode::Resources, int(ResourceType::Kelpos)},
                          ChestRewardData{Item(Shotgun).Def.Info->Name, Item(Shotgun).Def.Info->Icon, 2, true,
                                          StuffTypeCode::Inventory, int(InventoryItemType::StandardWeapon)},
                          ChestRewardData{.Count = 1, .StuffType = StuffTypeCode::Loot}));
  EXPECT_EQ(error, "");
  _server.Send(ChestOpenOperationResponse());
  Run(20ms);
  EXPECT_EQ(error, "Something wrong with opening chest!");
}

// Otherwise, the screen would wait for the rewards for ever.
TEST_F(MenuTest, ShowsRewardsThatTheDefinitionsLack) {
  const TestLog log;
  std::vector<ChestRewardData> rewards;
  const Disposable opening =
      Get<ChestContext>().OpenChest(1).Subscribe([&](const auto& items) { rewards = items; });
  _server.Send(With(&ChestOpenOperationResponse::Status, StatusCode::Ok, &ChestOpenOperationResponse::Items,
                    {{.StuffId = 999, .Amount = 3}, {.StuffId = 1, .Amount = 40}}));
  Run(20ms);
  ASSERT_EQ(rewards.size(), 2u);
  EXPECT_EQ(rewards[0], ChestRewardData{.Count = 3});
  EXPECT_EQ(rewards[1].Name, "RESOURCE_KELPOS_NAME");
  EXPECT_THAT(log.Complaints(), ElementsAre(testing::HasSubstr("Unknown reward")));
}

// A longer track has more milestones than there are kinds of chests.
TEST_F(MenuTest, ListsEachKindOfChestOnce) {
  const ChangedPlayableSet others([](DefinitionsDto& set) {
    ChestBattlePointDef again = set.ChestBattlePointDefs[0];
    again.Id = 4;
    again.BattlePoint = 2000;
    set.ChestBattlePointDefs.push_back(again);
  });
  const auto& chests = Enter<ChestContext>(RoomTypeCode::Meta);
  EXPECT_EQ(chests.ChestForBattlePoints->size(), 4u);
  EXPECT_EQ(chests.AvailableChests->size(), 3u);
}

TEST_F(MenuTest, ANewPlayerRegistersAndReachesTheMenu) {
  auto& registration = Enter<RegistrationContext>(RoomTypeCode::Registration);
  std::vector<RegistrationResultCode> heard;
  const Disposable trying =
      registration.Register("Ada").Subscribe([&](RegistrationResultCode code) { heard.push_back(code); });
  _server.Send(With(&CreateProfileResponse::Status, CreateProfileStatus::Duplicate));
  Run(20ms);
  _server.Send(CreateProfileResponse());
  Run(1s);
  EXPECT_THAT(heard, ElementsAre(RegistrationResultCode::Duplicate));
  EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::Meta);
}

}  // namespace
}  // namespace kelpo
