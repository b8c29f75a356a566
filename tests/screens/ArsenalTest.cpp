#include <fmt/format.h>

#include "definitions/fixtures/PlayableSet.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Picture.h"
#include "screens/fixtures/ArsenalTiles.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/TitleScreen.h"
#include "server/Economy.h"
#include "skeletons/PlayerRigWidget.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

using items::Bait, items::Bat, items::Ink, items::Pistol, items::Shotgun, items::Sprayer;

class ArsenalTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  ArsenalTest() : Menus(GetParam()) {
    UserProfileEntry& profile = _server.Profile;
    profile.Inventories[Shotgun].Cards = 50;
    profile.Inventories[Pistol] = {.Level = 2, .Cards = 5};
    profile.Inventories[Bat] = {.Level = 9, .Cards = 7};
    profile.Inventories[Ink] = {};
    profile.Resources[ResourceType::Kelpos] = 400;
    _server.On<UpdateInventoryOperationRequest>([this](const UpdateInventoryOperationRequest& request) {
      Economy::Upgrade(_server.Profile, request.InventoryId);
      SendProfile();
    });
    _server.On<SaveInventorySlotsRequest>([this](const SaveInventorySlotsRequest& request) {
      Economy::Equip(_server.Profile, *request.Slots);
      SendProfile();
    });
    _services.Events
        .Subscribe<GameViewEventStandardWeaponUpgradeButtonClick>(
            [this](const auto& it) { _costs.push_back(std::get<int>(it.Parameters.at("kelpos_cost"))); })
        .AddTo(_alive);
    SendProfile();
    _services.Screens.ShowView<TitleScreenViewModel>();
    Settle();
  }

  void SendProfile() { _server.Send(With(&GetProfileResponse::Diff, _server.Profile)); }

  void TapItem(int id) {
    _finger.Tap(Finger::MiddleOf(FindTile(Find("ArsenalScreen"), id)));
    Settle();
  }
  void TapSlot(int index) { _finger.Tap(Finger::MiddleOf(*Find("Slots").Children()[std::size_t(index)])); }
  std::string TextOf(const std::string& name) { return Find(name).Get<Label>()->Text(); }
  bool IsSeen(const std::string& name) { return _finger.FindOrNull(name) != nullptr; }
  std::string Hero() { return Find("Hero").Get<PlayerRigWidget>()->SkeletonBuilderResult->Descriptor->Key; }

  std::vector<int> _costs;  // of upgrades, as reported to the analytics
  InventorySlotEntry _saved;
};

TEST_P(ArsenalTest, EquipsAndUpgradesItems) {
  Tap("Arsenal");
  Look("arsenal");
  std::string upgrades;
  for (const auto& slot : Find("Slots").Children()) {
    SceneObject& badge = *slot->Find("Badge");
    if (slot->IsActive()) upgrades += badge.IsActive() ? badge.Find("Text")->Get<Label>()->Text() : "-";
  }
  EXPECT_EQ(upgrades, "1----");
  const std::string before = Hero();

  TapItem(Shotgun);
  Look("item");
  EXPECT_NE(Find("Picture").Find("Icon")->Get<Picture>()->Sprite(), nullptr);
  for (int level = 1; Find("UpgradeButton").Get<Button>()->IsInteractable; ++level) {
    EXPECT_EQ(TextOf("LevelCurrent") + " > " + TextOf("LevelNext"), fmt::format("{} > {}", level, level + 1));
    Tap("UpgradeButton");
    Run(300ms);  // sooner, it would be a double tap
  }
  EXPECT_EQ(_server.Profile.Inventories[Shotgun].Level, 3);
  EXPECT_EQ(_server.Profile.Resources[ResourceType::Kelpos], 100);  // the next level costs 240
  EXPECT_THAT(_costs, ElementsAre(50, 90, 160));
  Look("item_too_dear");
  Tap("SelectButton");
  Settle();
  EXPECT_FALSE(IsSeen("ItemScreen"));
  EXPECT_NE(Hero(), before);
  EXPECT_EQ(_server.Profile.InventorySlot->WeaponStandard, Shotgun);

  TapItem(Sprayer);
  Look("item_locked");
  EXPECT_FALSE(IsSeen("SelectButton") || IsSeen("UpgradeButton"));
  Tap("BackButton");
  TapItem(Bat);
  Look("item_best");
  EXPECT_TRUE(IsSeen("SelectButton"));
  EXPECT_FALSE(IsSeen("UpgradeButton"));
  Tap("BackButton");

  TapSlot(4);
  Look("arsenal_back");
  EXPECT_TRUE(Find("Hero").Get<PlayerRigWidget>()->ShowBack);
  TapSlot(3);  // the slot of the second perk
  Settle();
  TapItem(Ink);
  Tap("SelectButton");
  Look("arsenal_perks");

  // The player opens the arsenal again before the server has answered.
  _server.On<SaveInventorySlotsRequest>([this](const auto& request) { _saved = *request.Slots; });
  const std::string after = Hero();
  Tap("BackButton");
  Settle();
  EXPECT_EQ(_saved.WeaponStandard, Shotgun);
  EXPECT_THAT(_saved.Perks, ElementsAre(Bait, Ink));
  Tap("Arsenal");
  Settle();
  EXPECT_EQ(Hero(), after);
}

// Authors may show all of a weapon's stats.
using ManyStatsTest = Menus;
TEST_F(ManyStatsTest, FitOnTheScreen) {
  const ChangedPlayableSet defs([](DefinitionsDto& set) {
    for (WeaponDef& weapon : set.WeaponDefs) {
      weapon.AttributesForArsenal.clear();
      for (const auto& [type, value] : weapon.AttributeBaseValues)
        weapon.AttributesForArsenal.push_back(type);
    }
  });
  EnterMenu();
  Tap("Arsenal");
  Settle();
  _finger.Tap(Finger::MiddleOf(FindTile(Find("ArsenalScreen"), Shotgun)));
  Look("item_many_stats");
}

// A server may give new players only one weapon.
using EmptySlotTest = Menus;
TEST_F(EmptySlotTest, OpensTheArsenalToFillIt) {
  _server.Profile.InventorySlot->WeaponUltimate = 0;
  _server.Profile.Chests[1] = 3;
  _server.Send(With(&GetProfileResponse::Diff, _server.Profile));
  _services.Screens.ShowView<TitleScreenViewModel>();
  Settle();
  EXPECT_EQ(Find("Chests").FindBelow("Badge")->FindBelow("Text")->Get<Label>()->Text(), "3");

  Tap("Arsenal");
  Settle();
  const auto& hero = *Find("Hero").Get<PlayerRigWidget>();
  EXPECT_EQ(hero.SkeletonBuilderResult(), nullptr);
  _finger.Tap(Finger::MiddleOf(*Find("Slots").Children()[1]));
  _finger.Tap(Finger::MiddleOf(FindTile(Find("ArsenalScreen"), items::Minigun)));
  Settle();
  Tap("SelectButton");
  Settle();
  EXPECT_NE(hero.SkeletonBuilderResult(), nullptr);
}

INSTANTIATE_TEST_SUITE_P(Windows, ArsenalTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
