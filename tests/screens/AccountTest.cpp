#include "engine/widgets/CanvasGroup.h"
#include "engine/widgets/Label.h"
#include "screens/account/ServerSelectorScreen.h"
#include "screens/account/StartingMatchScreen.h"
#include "screens/account/VideoTutorModel.h"
#include "screens/fixtures/Menus.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

class AccountTest : public Menus {
 protected:
  explicit AccountTest(const GalleryWindow& window = GalleryWindows[0]) : Menus(window) {}

  void ShowServers(std::function<void(int)> choose) {
    _services.Screens.ShowView<ServerSelectorViewModel>()->Set(
        {{.Name = "North"}, {.Name = "South"}, {.Name = "Home"}}, std::move(choose));
  }
  std::string Text(const std::string& name) { return Find(name).Get<Label>()->Text; }
};

TEST_F(AccountTest, ChoosesAServer) {
  int chosen = -1;
  ShowServers([&](int index) { chosen = index; });
  Run(20ms);
  Find("Hosts").Children().at(1)->SetName("South");
  Tap("South");
  EXPECT_EQ(chosen, 1);
  EXPECT_THROW(Find("ServerSelector"), std::runtime_error);
}

TEST_F(AccountTest, CountsDownToTheMatch) {
  int ticks = 0, starts = 0;
  _services.Events.Subscribe<GameViewEventMatchStartCountdownChanged>([&] { ++ticks; }).AddTo(_alive);
  _services.Events.Subscribe<GameViewEventMatchStartCountdownZero>([&] { ++starts; }).AddTo(_alive);
  const auto match = _services.Screens.ShowView<StartingMatchViewModel>();
  EXPECT_EQ(Text("Caption") + Text("Countdown"), "Waiting for the others");
  match->CountdownSeconds = 3, match->CountdownStarted = true;
  EXPECT_EQ(Text("Caption") + Text("Countdown"), "The match starts in3");
  for (const int seconds : {2, 3, 2, 1, 0, -1}) match->CountdownSeconds = seconds;
  EXPECT_EQ(Text("Caption") + Text("Countdown"), "Get ready!");
  EXPECT_EQ(ticks, 3);
  EXPECT_EQ(starts, 1);
  EXPECT_EQ(_settings.FindInt("BattleCount"), 1);
}

// Their game has loaded just before the match begins.
TEST_F(AccountTest, ShowsLatecomersTheEndOfTheCountdown) {
  const auto match = _services.Screens.ShowView<StartingMatchViewModel>();
  match->CountdownSeconds = 1, match->CountdownStarted = true;
  Run(100ms);
  match->CountdownSeconds = 0;
  Run(300ms);
  EXPECT_EQ(Find("Texts").Get<CanvasGroup>()->Alpha, 1);
}

TEST_F(AccountTest, ClosingTheFirstVideosStartsABattle) {
  const auto tutor = std::make_shared<VideoTutorModel>(_services);
  for (const RoomTypeCode room : {RoomTypeCode::MatchMaking, RoomTypeCode::Meta}) {
    _client.Rooms.RoomJoin(RoomTypeCode::Meta);
    Run(1s);
    tutor->Initialize();
    tutor->Stop(), tutor->NextVideo(), tutor->PreviousVideo();
    EXPECT_EQ(tutor->CurrentVideo, 3);
    tutor->NextVideo();
    EXPECT_EQ(tutor->CurrentVideo, 1);
    tutor->SaveAndClose();
    Run(1s);
    EXPECT_EQ(_client.Rooms.Room()->Type(), room);
  }
}

class AccountWindowTest : public AccountTest, public testing::WithParamInterface<GalleryWindow> {
 protected:
  AccountWindowTest() : AccountTest(GetParam()) {}
};

TEST_P(AccountWindowTest, LooksGood) {
  ShowServers(nullptr);
  Look("servers");
  const auto match = _services.Screens.ShowView<StartingMatchViewModel>();
  Look("countdown_waiting");
  match->CountdownSeconds = 3, match->CountdownStarted = true;
  Run(500ms);
  Look("countdown");
}

INSTANTIATE_TEST_SUITE_P(Windows, AccountWindowTest, testing::ValuesIn(GalleryWindows),
                         [](const auto& window) { return window.param.Name; });

}  // namespace
}  // namespace kelpo
