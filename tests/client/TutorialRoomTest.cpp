#include "client/ClientGameEvents.h"
#include "client/fixtures/ClientTest.h"
#include "client/rooms/TutorialRoom.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/level/BaseMatchScenario.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "scenarios/ScenarioTypes.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::HasSubstr;

class TutorialRoomTest : public ClientTest {
 protected:
  TutorialRoomTest() {
    RegisterScenarioTypes();
    LogIn();
    _server.On<GetTutorialPlayerC2S>([this](const GetTutorialPlayerC2S&) {
      _server.Send(With(&GetTutorialPlayerS2C::Inventory, Inventory));
    });
    _server.On<SetTutorialShownRequest>(
        [this](const SetTutorialShownRequest&) { _server.Send(SetTutorialShownResponse()); });
  }

  TutorialRoom& Join() {
    _client.Rooms.RoomJoin(RoomTypeCode::Tutorial);
    Run(1s);
    return _client.Rooms.Room()->As<TutorialRoom>();
  }

  Optional<InventorySlotEntry> Inventory;
};

TEST_F(TutorialRoomTest, RunsTheMatchWithoutTheServer) {
  const TestLog log;
  _client.User.UserId = 5'000'000'001;  // ids in a match are shorter
  TutorialRoom& room = Join();
  EXPECT_EQ(_server.TakeMessages(),
            ">JoinRoomRequest <JoinRoomResponse >GetTutorialPlayerC2S <GetTutorialPlayerS2C");

  room.StartSession();
  Run(500ms);
  const Match& match = *room.Core.Domain.Get<Match>();
  const Profile& profile = *room.Core.Domain.Get<Profile>();
  EXPECT_TRUE(profile.IsCurrent());
  EXPECT_EQ(profile.Info->Name(), "Ada");
  EXPECT_EQ(_server.TakeMessages(), "");
  Run(5s);
  EXPECT_EQ(match.State, MatchState::InProgress);
  EXPECT_EQ(_server.TakeMessages(), ">EnterRoomRequest <EnterRoomResponse");
  Player& player = *room.ServerCore.Domain.Get<Player>();
  player.Kill(nullptr);
  Run(10s);
  EXPECT_FALSE(player.IsDead);
  for (const std::string& line : log.Lines()) EXPECT_THAT(line, testing::Not(HasSubstr("rror")));
}

TEST_F(TutorialRoomTest, ReportsItsEndAndJoinsTheQueue) {
  TutorialRoom& room = Join();
  room.StartSession();
  Run(5s);
  _server.TakeMessages();
  const int ticks = room.Core.LoopProvider.FrameNumber;
  room.ServerCore.Domain.Get<Profile>()->Results->TransferredKelpos = 12;
  _server.On<SetTutorialShownRequest>([&](const SetTutorialShownRequest& request) {
    EXPECT_EQ(request.KelpoCount, 12);
    EXPECT_EQ(room.Core.LoopProvider.FrameNumber, ticks);
    _server.Send(SetTutorialShownResponse());
  });
  room.ServerCore.LoopProvider.Post([&] { room.ServerCore.Domain.Get<BaseMatchScenario>()->Finish(); });
  Run(1s);
  EXPECT_EQ(_server.TakeMessages(),
            ">SetTutorialShownRequest <SetTutorialShownResponse >JoinRoomRequest <JoinRoomResponse");
  EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::MatchMaking);
}

// Without a second weapon or perks, the player couldn't finish it.
TEST_F(TutorialRoomTest, FillsEmptySlots) {
  Inventory = InventorySlotEntry{.Perks = {PlayableSet().PerkDefs[0].Id}};
  const Profile& profile = *Join().ServerCore.Domain.Get<Profile>();
  EXPECT_EQ(profile.Weapons->Count(), 2);
  EXPECT_EQ(profile.Perks->Count(), 2);
}

TEST_F(TutorialRoomTest, DisconnectsWithoutItsLevel) {
  int code = 0;
  const Disposable watching = _headless.Stage.The<GameEventBus>().Subscribe<GameEventFailure>(
      [&](const GameEventFailure& failure) { code = std::get<int>(failure.Parameters.at("code")); });
  DefinitionsDto definitions = PlayableSet();
  std::erase_if(definitions.LevelDefs, [](const LevelDef& level) { return level.Id == 7; });
  BaseDataFacade::InitFromDto(std::move(definitions));
  _client.Rooms.RoomJoin(RoomTypeCode::Tutorial);
  Run(1s);
  EXPECT_EQ(code, 3000);
  EXPECT_EQ(_client.StateMachine.State(), GameState::Disconnected);
}

}  // namespace
}  // namespace kelpo
