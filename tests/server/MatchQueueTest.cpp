#include "server/fixtures/ServerTest.h"

namespace kelpo {
namespace {

using testing::SizeIs;

class MatchQueueTest : public ServerTest {
 protected:
  void Register(const std::vector<const char*>& names) {
    for (const char* name : names) _friends.push_back(Player(name));
  }
  // Presses "Battle!". The screen needs a moment until it enters the queue.
  void PressBattle(RawClient& player) {
    player.Send(With(&JoinRoomRequest::RequestedRoomType, RoomTypeCode::MatchMaking));
    Run(500ms);
    player.Send(EnterRoomRequest());
    Run({});
  }
  const MatchHost* MatchOf(const RawClient& player) const {
    return _server->Matches.FindByPlayer(player.Profile().Id);
  }
  void ExpectOneMatch() const {
    EXPECT_NE(MatchOf(*_friends[0]), nullptr);
    for (const auto& player : _friends) EXPECT_EQ(MatchOf(*player), MatchOf(*_friends[0]));
  }
  // Plays the match that begins now, until its results.
  void PlayMatch() {
    for (const auto& player : _friends) player->Join(RoomTypeCode::PVP);
    Play(_friends, 24s);
    for (const auto& player : _friends) ASSERT_EQ(MatchOf(*player), nullptr) << "still running";
  }
  // How long a player waits for the next match, in seconds.
  int WaitingTime(RawClient& player) {
    PressBattle(player);
    for (int seconds = 0;; ++seconds) {
      if (MatchOf(player) != nullptr) return seconds;
      Play(_friends, 1s);
    }
  }

  const ShortMatches _set;
  std::vector<std::unique_ptr<RawClient>> _friends;
};

TEST_F(MatchQueueTest, BringsNewFriendsTogetherWhoComeSomeSecondsApart) {
  Register({"Anna", "Bobby", "Carla", "Dora"});
  for (const auto& player : _friends) {
    PressBattle(*player);
    Run(player == _friends[0] ? 9s : 4s);  // the first one already has two bots beside them
  }
  ExpectOneMatch();
}

TEST_F(MatchQueueTest, KeepsFriendsTogetherWhoComeBackLate) {
  Register({"Anna", "Bobby", "Carla", "Dora"});
  for (const auto& player : _friends) PressBattle(*player);
  for (int match = 0; match < 3; ++match) {
    PlayMatch();
    _friends[3]->Join(RoomTypeCode::Meta);  // the others go on reading the results
    constexpr TimeSpan Pauses[] = {2s, 3s, 4s, 13s};
    for (std::size_t i = 0; i < 4; ++i) {
      Play(_friends, Pauses[i]);
      PressBattle(*_friends[i]);
    }
    ExpectOneMatch();
  }
}

TEST_F(MatchQueueTest, WaitsOnlyForFriendsWhoMayCome) {
  constexpr int Alone = 11, Patient = 25;
  Register({"Anna", "Bobby", "Carla"});
  RawClient &anna = *_friends[0], &bobby = *_friends[1];
  EXPECT_NEAR(WaitingTime(anna), Alone, 1) << "never played with the others";
  anna.Join(RoomTypeCode::Meta);

  const auto playTogether = [&] {
    for (const auto& player : _friends) PressBattle(*player);
    Run(9s);
    PlayMatch();
  };
  playTogether();
  EXPECT_NEAR(WaitingTime(anna), Patient, 1) << "the others are reading the results";
  anna.Join(RoomTypeCode::PVP);
  Play({&anna}, 24s);
  EXPECT_NEAR(WaitingTime(anna), Alone, 1) << "they have stayed away from the last match";
  anna.Join(RoomTypeCode::Meta);

  playTogether();
  bobby.Join(RoomTypeCode::Tutorial);
  _friends.pop_back();  // Carla disconnects
  EXPECT_NEAR(WaitingTime(anna), Alone, 1);
}

TEST_F(MatchQueueTest, WaitsForPlayersWhoHaveJustFinishedAnotherMatch) {
  Register({"Anna", "Bobby", "Carla", "Dora", "Emil"});
  const std::unique_ptr<RawClient> emil = std::move(_friends.back());
  _friends.pop_back();
  for (const auto& player : _friends) PressBattle(*player);
  PlayMatch();
  PressBattle(*emil);
  Play(_friends, 20s);
  PressBattle(*_friends[0]);
  Run(10s);
  EXPECT_NE(MatchOf(*emil), nullptr);
  EXPECT_EQ(MatchOf(*emil), MatchOf(*_friends[0]));
}

TEST_F(MatchQueueTest, ABotMakesRoomForThePlayerWhoLooksLikeIt) {
  Register({"Anna", "Bobby"});
  for (int match = 0; match < 10; ++match) {
    PressBattle(*_friends[0]);
    Run(9s);
    PressBattle(*_friends[1]);
    std::set<int> skins;
    for (const auto& player : _friends[0]->Last<MatchMakingQueueChangedResponse>().Players)
      skins.insert(player.InventorySlot->Skin);
    EXPECT_THAT(skins, SizeIs(3));
    for (const auto& player : _friends) player->Join(RoomTypeCode::Meta);
  }
}

}  // namespace
}  // namespace kelpo
