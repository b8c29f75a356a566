#include <set>

#include "client/ClientGameEvents.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/widgets/Label.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/TitleScreen.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"
#include "ui/widgets/PlaceWidgets.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The player has chests with a reward of each kind.
class ChestsTest : public Menus {
 protected:
  explicit ChestsTest(const GalleryWindow& window = GalleryWindows[0]) : Menus(window) {
    _services.Events
        .Subscribe<GameViewEventOpenChests>([this](const auto& it) { _heard.push_back(it.Postfix); })
        .AddTo(_alive);
    _services.Events
        .Subscribe<GameViewEventOpenChestLoop>([this](const auto& it) {
          it.IsStart ? void(_humming.insert(it.SourceId)) : void(_humming.erase(it.SourceId));
        })
        .AddTo(_alive);
    _server.On<ChestOpenOperationRequest>([this](const ChestOpenOperationRequest& request) {
      Give(request.ChestId, -1);
      _server.Send(With(&ChestOpenOperationResponse::Status, StatusCode::Ok,
                        &ChestOpenOperationResponse::Items, _content));
    });
    _resources.Load({"rigs_ui_chests"}, nullptr).AddTo(_alive);
    _services.Screens.ShowView<TitleScreenViewModel>();
  }
  void TearDown() override {
    Menus::TearDown();
    EXPECT_THAT(_humming, IsEmpty());  // the sound of a chest must end with its screen
  }

  void Give(int chest, int count) {
    _server.Profile.Chests[chest] += count;
    _server.Send(With(&GetProfileResponse::Diff, _server.Profile));
  }
  void EnterWith(int chest, int count) {
    Give(chest, count);
    Run(20ms);
    Tap("Chests");
    Settle();
  }
  void TapTile(int index) { _finger.Tap(Finger::MiddleOf(*Find("Chests").Children()[std::size_t(index)])); }
  std::string TextOf(const std::string& name) { return Find(name).Get<Label>()->Text(); }

  List<ItemOutOfChest> _content{
      {.StuffId = 1, .Amount = 40}, {.StuffId = 12001, .Amount = 2}, {.StuffId = 13002, .Amount = 1}};
  std::vector<std::string> _heard;
  std::set<std::uint64_t> _humming;
};

TEST_F(ChestsTest, AreOpenedOneAfterTheOther) {
  _server.Profile.Resources[ResourceType::BattlePointsBP] = 0;
  EnterWith(1, 3);
  EXPECT_EQ(Find("Bar").Get<ProgressBarWidget>()->FillAmount, 0);
  for (int left = 3; left > 0; --left) {
    _heard.clear();
    TapTile(0);
    Settle();
    EXPECT_EQ(_humming.size(), 1u);
    Tap("Open");
    EXPECT_THAT(_humming, IsEmpty());
    Run(2s);
    EXPECT_EQ(TextOf("Count"), "x40");
    Tap("SingleReward");
    EXPECT_EQ(TextOf("Count"), "x2");
    Tap("SingleReward");
    EXPECT_EQ(TextOf("Count"), "");
    Tap("SingleReward");
    Tap("Collect");
    Settle();
    EXPECT_THAT(_heard, ElementsAre("Simple/SimpleChest_Appear", "Simple/SimpleChest_Open",
                                    "Simple/SimpleChest_Loot", "Simple/SimpleChest_Loot",
                                    "Simple/SimpleChest_Loot", "Simple/SimpleChest_Final"));
  }
  TapTile(0);  // there is none left
  EXPECT_EQ(_finger.FindOrNull("Open"), nullptr);
}

// Operators may add chests.
TEST_F(ChestsTest, AllKindsFitOnTheScreen) {
  const ChangedPlayableSet defs([](DefinitionsDto& set) {
    for (int id = 4; id <= 7; ++id) {
      set.ChestDefs.push_back(set.ChestDefs[0]);
      set.ChestBattlePointDefs.push_back(set.ChestBattlePointDefs[0]);
      set.ChestDefs.back().Id = set.ChestBattlePointDefs.back().Id = id;
    }
    for (auto& milestone : set.ChestBattlePointDefs)
      milestone.Position = 0.1f * static_cast<float>(milestone.Id);
  });
  EnterMenu();
  EnterWith(7, 1);
  Look("chests_many");
}

TEST_F(ChestsTest, AllRewardsFitOnTheScreen) {
  for (int i = 0; i < 6; ++i) _content.push_back(_content[1]);
  EnterWith(1, 1);
  TapTile(0);
  Settle();
  Tap("Open");
  Run(2s);
  for (std::size_t i = 0; i < _content.size(); ++i) Tap("SingleReward");
  Look("chest_many_rewards");
}

TEST_F(ChestsTest, ErrorsLeadBackToTheChests) {
  _server.On<ChestOpenOperationRequest>(
      [this](const ChestOpenOperationRequest&) { _server.Send(ChestOpenOperationResponse()); });
  EnterWith(3, 1);
  TapTile(2);
  Run(200ms);
  EXPECT_THAT(_log.Complaints(), ElementsAre(testing::HasSubstr("OnOpenChestErrorHandler: 3")));
  _log = {};
  Look("chest_refused");
  Tap("Button");
  EXPECT_NE(_finger.FindOrNull("Milestones"), nullptr);
}

TEST_F(ChestsTest, SurvivesALostConnection) {
  _server.Ignore<ChestOpenOperationRequest>();
  EnterWith(2, 1);
  TapTile(1);
  Settle();
  Tap("Open");
  Run(5s);
  Look("chest_preloader");
  EXPECT_EQ(Find("Preloader").Find("Text")->Get<Label>()->Text(), "0%");
  _server.Disconnect();
  Run(1s);
  _client.Rooms.RoomExit();
  Run(1s);
  _log = {};
}

class ChestsLookTest : public ChestsTest, public testing::WithParamInterface<GalleryWindow> {
 protected:
  ChestsLookTest() : ChestsTest(GetParam()) {}
};

TEST_P(ChestsLookTest, LooksGood) {
  _server.Profile.Resources[ResourceType::BattlePointsBP] = 850;
  Give(1, 12);
  EnterWith(3, 1);
  Look("chests");
  TapTile(2);
  Look("chest_closed");
  Tap("Open");
  Run(1100ms);
  _gallery.Save("chest_turning");
  Look("chest_reward");
  for (int i = 0; i < 3; ++i) Tap("SingleReward");
  Look("chest_rewards");
}

INSTANTIATE_TEST_SUITE_P(Windows, ChestsLookTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
