#include "client/fixtures/ClientTest.h"
#include "client/rooms/MenuRooms.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class RoomsTest : public ClientTest {
 protected:
  RoomsTest() {
    LogIn();
    _ready.clear();
  }

  void Put(RoomTypeCode code) { _server.Send(With(&JoinRoomResponse::Descriptor, JoinRoomDescriptor{code})); }

  std::vector<RoomTypeCode> _ready;
  Disposable _watching =
      _client.Rooms.OnRoomReady.Subscribe([this](RoomTypeCode code) { _ready.push_back(code); });
};

TEST_F(RoomsTest, LeavesARoomBeforeJoiningTheNext) {
  _client.Rooms.RoomJoin(RoomTypeCode::Wait);
  EXPECT_EQ(_client.Rooms.Room(), nullptr);
  EXPECT_EQ(_headless.TakeStates(), "RoomExited");
  Run(1s);
  EXPECT_EQ(_client.Rooms.Room()->As<WaitRoom>().State(), BaseRoom::RoomState::Initialized);
  EXPECT_THROW(_client.Rooms.Room()->As<MetaRoom>(), InvalidCast);
  EXPECT_THAT(_ready, ElementsAre(RoomTypeCode::Wait));

  _client.Rooms.RoomEnter();
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "RoomJoined RoomEntered");
  const TestLog log;
  _client.Rooms.RoomEnter();
  Run(1s);
  EXPECT_THAT(log.Lines(), Contains(HasSubstr("Invalid usage of Room entered! Current state: RoomEntered")));
}

// Also while its contexts are still starting, and twice within a frame.
TEST_F(RoomsTest, TheServerMayChangeTheRoomAtAnyMoment) {
  for (TimeSpan moment = 0ms; moment < 300ms; moment += 20ms) {
    Put(RoomTypeCode::Meta);
    Run(moment);
    Put(RoomTypeCode::Registration);
    Put(RoomTypeCode::MatchMaking);
    _ready.clear();
    Run(1s);
    EXPECT_THAT(_ready, ElementsAre(RoomTypeCode::MatchMaking));
    EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::MatchMaking);
  }
}

TEST_F(RoomsTest, AReadyRoomMayBeLeftAtOnce) {
  Disposable leading;
  leading = _client.Rooms.OnRoomReady.Subscribe([&](RoomTypeCode) {
    leading.Dispose();
    _client.Rooms.RoomJoin(RoomTypeCode::Meta);
  });
  Put(RoomTypeCode::Wait);
  Run(1s);
  EXPECT_THAT(_ready, ElementsAre(RoomTypeCode::Wait, RoomTypeCode::Meta));
}

TEST_F(RoomsTest, NewContextsReplaceEarlierOnes) {
  ContextsManager contexts(_client);
  const auto make = [&] {
    contexts.CreateContexts(ContextTypes<EditProfileContext>::List(), [] {});
    Run(1s);
    return contexts.Find<EditProfileContext>();
  };
  const EditProfileContext* const first = make();
  EXPECT_NE(make(), first);
  EXPECT_FALSE(first->IsInitialized);
}

TEST_F(RoomsTest, DisconnectsForAnUnknownRoom) {
  Put(RoomTypeCode::Authenticate);
  Run(1s);
  EXPECT_EQ(_headless.TakeStates(), "RoomExited Disconnected DISCONNECTED_FROM_SERVER");
  EXPECT_EQ(_client.Rooms.Room(), nullptr);
}

TEST_F(RoomsTest, DisconnectsWhenTheServerHangs) {
  _client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
  Run(60s);
  EXPECT_EQ(_headless.TakeStates(), "RoomExited RoomJoined")
      << "a server that only answers pings is connected";
  _server.Ignore<PingDtoA2A>();
  Run(19s);
  EXPECT_EQ(_headless.TakeStates(), "");
  Run(4s);
  EXPECT_EQ(_headless.TakeStates(), "Disconnected DISCONNECTED_BY_PING");
}

TEST_F(RoomsTest, StaysConnectedIfTheServerAnswersPingsOnlyInMatches) {
  _server.Disconnect();  // until now, it has answered in the menu
  Run(1s);
  _server.Ignore<PingDtoA2A>();
  LogIn();
  Run(60s);
  _server.On<PingDtoA2A>([this](const PingDtoA2A& ping) { _server.Send(PingDtoA2A(ping)); });
  _client.Rooms.RoomJoin(RoomTypeCode::PVP);
  Run(10s);
  _server.Ignore<PingDtoA2A>();
  _client.Rooms.RoomJoin(RoomTypeCode::Meta);
  Run(60s);
  EXPECT_EQ(_headless.TakeStates(), "RoomExited RoomJoined RoomExited RoomJoined");
}

TEST_F(RoomsTest, NoticesThatTheConnectionEndedWhileTheGameWasLoading) {
  _client.StateMachine.SetState(GameState::Disconnected);
  Run(1s);
  _headless.TakeStates();
  _client.StateMachine.SetState(GameState::Authenticated);
  Run(60s);
  EXPECT_EQ(_headless.TakeStates(), "RoomExited RoomExited Disconnected DISCONNECTED_BY_PING");
}

TEST_F(RoomsTest, StaysConnectedIfTheServerAnswersAtOnce) {
  _network.AnswersAtOnce = true;
  Run(60s);
  EXPECT_EQ(_headless.TakeStates(), "");
}

TEST_F(RoomsTest, WaitsForALongMessageOnASlowNetwork) {
  _server.Ignore<PingDtoA2A>();  // the answers wait behind the message
  for (const char* part : {"Q", "Z", "_", "N", "P"}) {
    _server.SendText(part);
    Run(15s);
  }
  EXPECT_EQ(_headless.TakeStates(), "");
}

TEST_F(RoomsTest, HasOnlyItsOwnContexts) {
  const BaseRoom& room = *_client.Rooms.Room();
  const TestLog log;
  EXPECT_NE(room.RequestContext<ShopContext>(), nullptr);
  EXPECT_THAT(log.Lines(), IsEmpty());
  EXPECT_EQ(room.RequestContext<MatchmakingContext>(), nullptr);
  EXPECT_THAT(
      log.Lines(),
      ElementsAre(
          "Error BaseRoom: Room: Meta (Context \"MatchmakingContext\" is not supported by current room)"));
}

}  // namespace
}  // namespace kelpo
