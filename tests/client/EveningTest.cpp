#include <gmock/gmock.h>

#include "client/contexts/ChestContext.h"
#include "client/contexts/MatchContext.h"
#include "client/contexts/MatchmakingContext.h"
#include "client/contexts/RegistrationContext.h"
#include "client/contexts/TitleScreenContext.h"
#include "client/fixtures/HeadlessClient.h"
#include "client/rooms/PVPRoom.h"
#include "client/rooms/TutorialRoom.h"
#include "match/level/BaseMatchScenario.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "scenarios/ScenarioTypes.h"
#include "server/fixtures/ServerTest.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// The client and the game server, side by side.
class EveningTest : public ServerTest {
 protected:
  EveningTest() {
    RegisterScenarioTypes();
    StartClient();
  }

  void StartClient() {
    _headless = std::make_unique<HeadlessClient>(_clock, _network.MakeClient);
    _client = &_headless->Client;
    // Does what the screens do in the game.
    _client->Rooms.OnRoomReady
        .Subscribe([this](RoomTypeCode code) {
          BaseRoom& room = *_client->Rooms.Room();
          if (code == RoomTypeCode::MatchMaking) _client->Rooms.RoomEnter();
          if (auto* battle = dynamic_cast<BaseBattleRoom*>(&room)) battle->StartSession();
        })
        .AddTo(_subscriptions);
    _headless->Connect();
  }

  void Play(TimeSpan time) {
    constexpr TimeSpan Frame = 20ms;
    for (TimeSpan passed{}; passed < time; passed += Frame) {
      _clock.Pass(Frame);
      _server->Run({});
      _headless->Stage.RunFrame(Frame);
    }
  }
  // Runs until the player is in this room.
  void PlayUntil(RoomTypeCode code) {
    for (int i = 0; i < 600 && !_headless->IsIn(code); ++i) Play(1s);
    ASSERT_TRUE(_headless->IsIn(code)) << NameOf(code);
  }
  template <typename TContext>
  TContext& Get() {
    return *_client->Rooms.Room()->RequestContext<TContext>();
  }

  CompositeDisposable _subscriptions;
  std::unique_ptr<HeadlessClient> _headless;
  GameController* _client = nullptr;
};

TEST_F(EveningTest, RegistersPlaysAndUpgradesAWeapon) {
  PlayUntil(RoomTypeCode::Registration);
  const Disposable trying = Get<RegistrationContext>().Register("Ada Lovely").Subscribe([](auto) { FAIL(); });

  PlayUntil(RoomTypeCode::Tutorial);
  Play(5s);
  auto& tutorial = _client->Rooms.Room()->As<TutorialRoom>();
  EXPECT_EQ(tutorial.ServerCore.Domain.Get<Profile>()->Info->Name(), "Ada Lovely");
  tutorial.ServerCore.LoopProvider.Post(
      [&] { tutorial.ServerCore.Domain.Get<BaseMatchScenario>()->Finish(); });

  PlayUntil(RoomTypeCode::MatchMaking);
  PlayUntil(RoomTypeCode::PVP);
  const auto& results = Get<MatchContext>().Results;
  for (int i = 0; i < 300 && results->empty(); ++i) Play(1s);
  ASSERT_EQ(results->size(), 4u);
  const PlayerMatchResult own =
      *std::ranges::find_if(results(), [](const PlayerMatchResult& each) { return each.IsCurrent; });
  EXPECT_EQ(own.Name, "Ada Lovely");

  _client->Rooms.RoomJoin(RoomTypeCode::Meta);
  PlayUntil(RoomTypeCode::Meta);
  const auto& profile = Get<UserProfileContext>();
  EXPECT_EQ(profile.Rating, std::max(own.Rating, 0));
  EXPECT_EQ(profile.CurrentExperience, own.Experience);

  // Opens chests until there are enough cards for an upgrade.
  const auto& title = Get<TitleScreenContext>();
  for (int i = 0; i < 20 && title.ArsenalNotificationCount == 0; ++i) {
    _client->Api.CC_HandChest();
    Play(100ms);
    std::vector<ChestRewardData> rewards;
    const Disposable opening =
        Get<ChestContext>().OpenChest(3).Subscribe([&](const auto& items) { rewards = items; });
    Play(100ms);
    ASSERT_FALSE(rewards.empty());
  }
  const auto better = *std::ranges::find_if(profile.Items, [](const auto& item) {
    return item->IsOwned && item->State()->Cards >= 2 && item->State()->Level == 0;
  });
  Get<UserProfileContext>().UpgradeItem(better->Id);
  Play(100ms);
  EXPECT_EQ(better->State()->Level, 1);

  // After a restart of server and client.
  const int kelpos = profile.SoftCurrency;
  const int item = better->Id;
  Restart();
  StartClient();
  PlayUntil(RoomTypeCode::Meta);
  const auto& again = Get<UserProfileContext>();
  EXPECT_EQ(again.Name(), "Ada Lovely");
  EXPECT_EQ(again.SoftCurrency, kelpos);
  EXPECT_EQ(
      (*std::ranges::find(again.Items, item, [](const auto& each) { return each->Id; }))->State()->Level, 1);
}

}  // namespace
}  // namespace kelpo
