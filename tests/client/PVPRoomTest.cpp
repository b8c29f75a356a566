#include "client/contexts/MatchContext.h"
#include "client/fixtures/ClientTest.h"
#include "client/rooms/EvenBufferBoundsBalancer.h"
#include "client/rooms/PVPRoom.h"
#include "match/fixtures/TestMatch.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "sessions/ServerGameSession.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// A match between Ada, who plays on this client, and Bob, who exists on the server only.
class PVPRoomTest : public ClientTest {
 protected:
  PVPRoomTest() {
    LogIn();
    _server.On<ReadyMsg>([this](const ReadyMsg& ready) { Take(ready); });
    Enter<MatchContext>(RoomTypeCode::PVP);
    _room = &_client.Rooms.Room()->As<PVPRoom>();
    _server.TakeMessages();
  }

  void Take(const ReadyMsg& ready) {
    EXPECT_FALSE(ready.NetControllersEvents.IsAbsent());  // servers expect a list, even without events
    if (std::exchange(_hasClientJoined, true))
      return void(_session.ApplyEventsFromClient(ready.NetControllersEvents, 7));
    _server.Send(_session.GetState(Client()));
  }

  // The server's ticks and the client's frames, side by side.
  void Play(TimeSpan time) {
    for (TimeSpan passed{}; passed < time; passed += 100ms) {
      _match.LoopProvider.Update();
      EventsMsg events = With(&EventsMsg::Events, _session.GetEventsForNetPlayer(Client()));
      if (_hasClientJoined) _server.Send(std::move(events));
      Run(100ms);
    }
  }

  NetPlayer& Client() { return _match.Domain.GetOrCreateNetPlayer({7}); }
  // Returns the client's copy of an entity of the server.
  template <typename T>
  T& CopyOf(const T& entity) {
    return static_cast<T&>(_room->Core.Domain.GetById(entity.Node->Id, *_room->Core.Domain.GetNetPlayer(0)));
  }

  TestMatch _match;
  ServerGameSession _session{_match, _clock};
  Player& _ada = _match.Join(7);
  Player& _bob = _match.Join(8);
  bool _hasClientJoined = false;
  PVPRoom* _room = nullptr;
};

TEST_F(PVPRoomTest, StartsWithTheServersStateAndSendsInput) {
  Play(300ms);
  EXPECT_EQ(_server.TakeMessages(), "");  // the view isn't ready yet
  _room->StartSession();
  Play(300ms);
  EXPECT_THAT(_server.TakeMessages(), HasSubstr(">EnterRoomRequest <EnterRoomResponse"));
  EXPECT_EQ(_client.StateMachine.State(), GameState::RoomEntered);
  EXPECT_EQ(CopyOf(_bob).Profile->Info->Name(), "Player 8");

  CopyOf(_ada).Profile->Input->WalkAxis = {1, 0};
  Play(300ms);
  EXPECT_EQ(_ada.Profile->Input->WalkAxis, Vector2(1, 0));
}

TEST_F(PVPRoomTest, EndsWithTheResultsOfKnownPlayers) {
  _room->StartSession();
  Play(500ms);
  const auto& results = _room->RequestContext<MatchContext>()->Results;
  _server.Send(
      With(&MatchResultsResponse::Results,
           {{.ProfileId = 8, .Place = 1}, {.ProfileId = 99, .Place = 2}, {.ProfileId = 7, .Place = 3}}));
  Play(100ms);
  ASSERT_EQ(results->size(), 2u);
  EXPECT_EQ(results()[0].UserId, 8);
  EXPECT_FALSE(results()[0].IsCurrent);
  EXPECT_EQ(results()[1].Place, 3);
  EXPECT_TRUE(results()[1].IsCurrent);
  EXPECT_NE(results()[1].PlayerDescriptor->StandardWeaponDef, nullptr);

  _server.TakeMessages();
  CopyOf(_ada).Profile->Input->WalkAxis = {1, 0};
  Play(300ms);
  EXPECT_THAT(_server.TakeMessages(), Not(HasSubstr("ReadyMsg")));
}

TEST_F(PVPRoomTest, ReturnsToTheMenuWithoutResults) {
  _room->StartSession();
  Play(500ms);
  _server.Send(MatchResultsResponse());
  Play(500ms);
  EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::Meta);
}

TEST_F(PVPRoomTest, SkipsResultsThatItCantShow) {
  const TestLog log;
  _bob.Profile->Info->Body = 999;  // a skin that the definitions don't have
  _room->StartSession();
  Play(500ms);
  _server.Send(
      With(&MatchResultsResponse::Results, {{.ProfileId = 8, .Place = 1}, {.ProfileId = 7, .Place = 2}}));
  Play(100ms);
  EXPECT_EQ(_room->RequestContext<MatchContext>()->Results->size(), 1u);
  EXPECT_THAT(log.Complaints(), Contains(HasSubstr("Can't show the result")));
}

TEST_F(PVPRoomTest, TheServerMayRemoveThePlayerAtAnyMoment) {
  const TestLog log;
  _room->StartSession();
  for (const TimeSpan moment : {20ms, 200ms, 520ms}) {
    Play(moment);
    _server.Send(QuitPvPRoom());
    Play(500ms);
    EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::Meta);
    _hasClientJoined = false;
    Enter<MatchContext>(RoomTypeCode::PVP);
    _client.Rooms.Room()->As<PVPRoom>().StartSession();
  }
  EXPECT_THAT(log.Lines(), Not(Contains(HasSubstr(" error"))));
}

TEST_F(PVPRoomTest, DisconnectsWhenTheMatchCantBeRead) {
  _room->StartSession();
  Play(300ms);
  _headless.TakeStates();
  _server.Send(With(&StateMsg::Entities, {0x91, 0x93, 0x7f, 0, 0xc0}));  // an entity of an unknown class
  Play(300ms);
  EXPECT_EQ(_headless.TakeStates(), "Disconnected DISCONNECTED_FROM_SERVER");
}

// A match has 10 ticks per second.
TEST_F(PVPRoomTest, SkipsMissedTicks) {
  _room->StartSession();
  Play(1s);
  const int ticks = _room->Core.LoopProvider.FrameNumber;
  const int frame = _room->Core.CurrentFrameId;
  _clock.Pass(1s);
  Run(20ms);
  EXPECT_EQ(_room->Core.LoopProvider.FrameNumber, ticks + 1);
  EXPECT_EQ(_room->Core.CurrentFrameId, frame + 10);
}

TEST(EvenBufferBoundsBalancer, AdaptsToUnevenMessages) {
  TestClock clock;
  EvenBufferBoundsBalancer balancer(clock);
  for (const int count : {0, 2, 1, 3}) {
    EXPECT_EQ(balancer.MaxCount, 2);
    clock.Pass(500ms);
    balancer.Process(count);
  }
  EXPECT_EQ(balancer.MinCount, 1);
  EXPECT_EQ(balancer.MaxCount, 3);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(balancer.MaxCount, 3);
    clock.Pass(700ms);
    balancer.Process(0);
  }
  EXPECT_EQ(balancer.MinCount, 0);
  EXPECT_EQ(balancer.MaxCount, 1);  // with 0, the buffer would stay empty for good
}

}  // namespace
}  // namespace kelpo
