#include "client/contexts/MatchmakingContext.h"
#include "client/fixtures/ClientTest.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class MatchmakingTest : public ClientTest {
 protected:
  void SendQueue(const std::vector<int>& ids) {
    MatchMakingQueueChangedResponse queue;
    for (const int id : ids) {
      queue.Players.push_back(_server.Profile);
      queue.Players.back().Id = id;
    }
    _server.Send(std::move(queue));
    Run(20ms);
  }
  std::vector<std::int64_t> Shown() {
    std::vector<std::int64_t> ids;
    for (const auto& player : _queue.Players) ids.push_back(player->Id);
    return ids;
  }

  MatchmakingContext& _queue = (LogIn(), Enter<MatchmakingContext>(RoomTypeCode::MatchMaking));
};

TEST_F(MatchmakingTest, ListsWaitingPlayersInOrderOfArrival) {
  SendQueue({7, -1});
  const auto ada = _queue.Players[0];
  EXPECT_TRUE(ada->IsCurrent);
  SendQueue({-2, -1, 7});
  EXPECT_THAT(Shown(), ElementsAre(7, -1, -2));
  EXPECT_EQ(_queue.Players[0], ada);
  SendQueue({-1});
  SendQueue({7, -1});
  EXPECT_THAT(Shown(), ElementsAre(-1, 7));
}

TEST_F(MatchmakingTest, ListsPlayersWithoutEquipment) {
  _server.Profile.InventorySlot = std::nullopt;
  SendQueue({7, -1});
  EXPECT_THAT(Shown(), ElementsAre(7, -1));
  EXPECT_EQ(_queue.Players[0]->PlayerDescriptor, nullptr);
}

TEST_F(MatchmakingTest, CountsDownToTheMatch) {
  std::vector<int> told;
  const Disposable watching = When(_queue.Time).Subscribe([&](int time) { told.push_back(time); });
  _server.TakeMessages();
  _server.Send(StartMatchResponse());
  Run(500ms);
  _server.Send(StartMatchResponse());  // again, for a player who came later
  Run(2400ms);
  EXPECT_TRUE(_queue.IsStartingMatch);
  EXPECT_EQ(_server.TakeMessages(), "<StartMatchResponse <StartMatchResponse");
  Run(300ms);
  EXPECT_THAT(told, ElementsAre(3, 2, 1, 0));
  EXPECT_THAT(_server.TakeMessages(), HasSubstr(">JoinRoomRequest"));
}

TEST_F(MatchmakingTest, StickersComeBackFromTheServer) {
  EXPECT_EQ(_queue.Stickers[0]->Animation, "hello_move");
  std::vector<std::int64_t> heard;
  const Disposable watching =
      _queue.StickerShown.Subscribe([&](const auto& shown) { heard = {shown.PlayerId, shown.StickerId}; });
  _server.On<ShowStickerRequest>([&](const ShowStickerRequest& request) {
    _server.Send(With(&ShowStickerResponse::UserId, 7, &ShowStickerResponse::StickerId, request.StickerId));
  });
  _queue.ShowSticker(3);
  Run(40ms);
  EXPECT_THAT(heard, ElementsAre(7, 3));
}

TEST_F(MatchmakingTest, CanBeLeftIfTheServerAgrees) {
  _server.TakeMessages();
  for (const bool isGranted : {false, true}) {
    _queue.CancelMatchMaking();
    _queue.CancelMatchMaking();
    _server.Send(With(&ExitMatchMakingResponse::Success, isGranted));
    Run(20ms);
  }
  EXPECT_EQ(
      _server.TakeMessages(),
      "<ExitMatchMakingResponse >ExitMatchMakingRequest <ExitMatchMakingResponse >ExitMatchMakingRequest");
  Run(1s);
  EXPECT_EQ(_client.Rooms.Room()->Type(), RoomTypeCode::Meta);
}

}  // namespace
}  // namespace kelpo
