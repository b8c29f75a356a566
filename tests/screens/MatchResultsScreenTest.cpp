#include "engine/widgets/Label.h"
#include "screens/fixtures/Menus.h"
#include "screens/results/MatchResultsScreen.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

class MatchResultsScreenTest : public Menus, public testing::WithParamInterface<GalleryWindow> {
 protected:
  MatchResultsScreenTest() : Menus(GetParam()) {}

  // Shows results in which Ada has this place, and each other player the place in their name.
  void Show(int place) {
    std::vector<PlayerMatchResult> results;
    constexpr int Skins[] = {3001, 3002, 3003, 3011};
    for (int i = 1; i <= 4; ++i) {
      InventorySlotEntry look = *_server.Profile.InventorySlot;
      look.Skin = Skins[i - 1];
      results.push_back({{.Place = i,
                          .Experience = 40,
                          .Score = 1250 / i,
                          .ScoreKelpos = 900,
                          .ScoreZombieKills = 300,
                          .ScoreKillAssists = 50,
                          .TransferredKelpos = 18,
                          .ZombiesKilled = 30,
                          .KillAssists = 1,
                          .Rating = 25 - 10 * i},
                         i,
                         i == place ? "Ada" : "Player " + std::to_string(i),
                         PlayerDescriptor::FromInventorySlot(look),
                         i == place});
    }
    Enter<MatchContext>(RoomTypeCode::PVP).Results = std::move(results);
    _services.Screens.ShowView<MatchResultsViewModel>();
  }

  std::string Text(const std::string& name) { return Find(name).Find("Text")->Get<Label>()->Text; }
};

TEST_P(MatchResultsScreenTest, DifferForTheFirstAndTheLastPlace) {
  std::string heard;
  const auto hear = [&](const auto& it) { heard += it.Postfix; };
  const Disposable listening[] = {
      _services.Events.Subscribe<GameViewEventMatchResultGood>([&] { heard += " good "; }),
      _services.Events.Subscribe<GameViewEventMatchResultBad>([&] { heard += " bad "; }),
      _services.Events.Subscribe<GameViewEventMatchResultMusic>(hear)};
  Show(1);
  EXPECT_EQ(Text("BattlePoints"), "0");
  Run(1s);
  EXPECT_THAT(std::stoi(Text("BattlePoints")), testing::AllOf(testing::Gt(300), testing::Lt(1000)));
  Run(2s);
  EXPECT_EQ(Text("BattlePoints"), "1250");
  Look("results_first");
  std::vector<std::string> points;
  for (const auto& line : Find("Lines").Children()) {
    if (line->IsActive()) points.push_back(line->Find("Points")->Get<Label>()->Text);
  }
  EXPECT_THAT(points, testing::ElementsAre("900", "300", "50"));
  Tap("Proceed");
  Run(1s);
  EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::Meta);

  _services.Screens.CloseAll();
  Show(4);
  Run(3s);
  Look("results_last");
  EXPECT_EQ(Text("Rating"), "-15");

  _services.Screens.CloseAll();
  Show(2);
  Run(100ms);
  EXPECT_EQ(heard, " good 1 bad 4 good 2");
}

INSTANTIATE_TEST_SUITE_P(Windows, MatchResultsScreenTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
