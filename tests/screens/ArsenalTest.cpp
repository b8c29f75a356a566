#include "engine/binding/Bindings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "screens/arsenal/ArsenalScreen.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/TitleScreen.h"
#include "server/Economy.h"
#include "skeletons/PlayerRigWidget.h"

namespace kelpo {
namespace {

constexpr int Pistol = 2008, Shotgun = 2001, Sprayer = 2002, Bat = 2003, Hammer = 2007, Freeze = 4002;

class ArsenalTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  ArsenalTest() : Menus(GetParam()) {
    UserProfileEntry& profile = _server.Profile;
    profile.Inventories[Shotgun].Cards = 50;
    profile.Inventories[Pistol] = {.Level = 2, .Cards = 5};
    profile.Inventories[Bat] = {.Level = 9, .Cards = 7};
    profile.Resources[ResourceType::Kelpos] = 400;
    _server.On<UpdateInventoryOperationRequest>([this](const UpdateInventoryOperationRequest& request) {
      Economy::Upgrade(_server.Profile, request.InventoryId);
      SendProfile();
    });
    _server.On<SaveInventorySlotsRequest>([this](const SaveInventorySlotsRequest& request) {
      Economy::Wear(_server.Profile, *request.Slots);
      SendProfile();
    });
    SendProfile();
    _services.Screens.ShowView<TitleScreenViewModel>();
    Settle();
  }

  void SendProfile() {
    GetProfileResponse response;
    response.Diff = _server.Profile;
    _server.Send(std::move(response));
  }

  // Only what can be seen and reached without scrolling.
  void TapItem(int id) {
    for (auto* source : Find("ArsenalScreen").AllBelow<DataSource>()) {
      const auto* item = dynamic_cast<const ArsenalItemViewModel*>(source->Source().get());
      if (item == nullptr || item->Model->Id() != id) continue;
      _finger.Tap(Finger::MiddleOf(source->Owner()));
      return Settle();
    }
    FAIL() << "There is no item " << id;
  }
  std::string Text(const std::string& name) { return Find(name).Get<Label>()->Text(); }
  bool IsSeen(const std::string& name) { return _finger.Look(name) != nullptr; }
  std::string Hero() { return Find("Hero").Get<PlayerRigWidget>()->SkeletonBuilderResult->Descriptor->Key; }
};

TEST_P(ArsenalTest, LetsThePlayerChangeAndGrow) {
  Tap("Arsenal");
  Look("arsenal");
  const std::string before = Hero();

  TapItem(Shotgun);
  Look("item");
  for (int level = 1; Find("UpgradeButton").Get<Button>()->IsInteractable; ++level) {
    EXPECT_EQ(Text("LevelCurrent"), std::to_string(level));
    Tap("UpgradeButton");
    Settle();
  }
  EXPECT_EQ(_server.Profile.Inventories[Shotgun].Level, 2);
  EXPECT_EQ(_server.Profile.Resources[ResourceType::Kelpos], 230);  // and it takes 250
  Look("item_too_dear");
  Tap("SelectButton");
  Settle();
  EXPECT_FALSE(IsSeen("ItemScreen"));
  EXPECT_NE(Hero(), before);

  // Back before the server has answered.
  _server.Ignore<SaveInventorySlotsRequest>();
  const std::string after = Hero();
  Tap("BackButton");
  Tap("Arsenal");
  EXPECT_EQ(Hero(), after);
}

TEST_P(ArsenalTest, ShowsWhatCantGrow) {
  Tap("Arsenal");
  TapItem(Sprayer);
  Look("item_locked");
  EXPECT_FALSE(IsSeen("SelectButton"));
  EXPECT_FALSE(IsSeen("UpgradeButton"));
  Tap("BackButton");

  TapItem(Bat);
  Look("item_best");
  EXPECT_TRUE(IsSeen("SelectButton"));
  EXPECT_FALSE(IsSeen("UpgradeButton"));
  Tap("BackButton");
  Tap("BackButton");
  EXPECT_TRUE(IsSeen("TitleScreen"));
}

INSTANTIATE_TEST_SUITE_P(Windows, ArsenalTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
