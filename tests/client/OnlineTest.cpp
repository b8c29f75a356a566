#include <gmock/gmock.h>

#include "client/contexts/UserProfileContext.h"
#include "client/fixtures/SelfPlayer.h"
#include "match/level/Match.h"
#include "scenarios/ScenarioTypes.h"
#include "server/fixtures/ServerTest.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// Four clients that play by themselves, on the real network but on a clock of our own.
class OnlineTest : public testing::Test {
 protected:
  OnlineTest() {
    for (const char* name : {"Anna", "Bert", "Carl", "Dora"}) _players.push_back(MakePlayer(name));
  }

  std::unique_ptr<SelfPlayer> MakePlayer(const char* name) {
    return std::make_unique<SelfPlayer>(name, _clock, &TcpClient::Make, _server->Port());
  }

  std::unique_ptr<GameServer> Start() {
    GlobalConfiguration::SetServer(ServerConfig());
    RegisterScenarioTypes();
    return std::make_unique<GameServer>(GameServer::Options{.DataFolder = _folder.Path()}, &TcpServer::Make,
                                        _clock);
  }

  template <typename TCondition>
  bool PlayUntil(TCondition isReached) {
    for (int i = 0; i < 10000; ++i) {
      if (std::ranges::all_of(_players, isReached)) return true;
      _clock.Pass(20ms);
      _server->Run(1ms);
      for (const auto& player : _players) player->Stage.RunFrame(20ms);
    }
    return false;
  }

  static bool IsInMenu(const std::unique_ptr<SelfPlayer>& player) { return player->IsIn(RoomTypeCode::Meta); }
  static bool IsInMatch(const std::unique_ptr<SelfPlayer>& player) {
    return player->Match() != nullptr && player->Client.StateMachine.State() == GameState::RoomEntered;
  }

  // Checks that all players saw the same results of this many matches, and were rewarded for them.
  void ExpectAllArePaid(std::size_t matches) {
    for (const auto& player : _players) {
      int rating = 0, experience = 0;
      ASSERT_EQ(player->Results.size(), matches);
      for (std::size_t match = 0; match < matches; ++match) {
        const auto& results = player->Results[match];
        ASSERT_EQ(results.size(), 4u);
        for (std::size_t row = 0; row < 4; ++row) {
          EXPECT_EQ(results[row].Name, _players[0]->Results[match][row].Name);
          EXPECT_EQ(results[row].Score, _players[0]->Results[match][row].Score);
          if (!results[row].IsCurrent) continue;
          rating = std::max(0, rating + results[row].Rating);
          experience += results[row].Experience;
        }
      }
      EXPECT_EQ(player->Client.Rooms.Room()->RequestContext<UserProfileContext>()->Rating, rating);
      EXPECT_GT(experience, 0);
    }
  }

  const ChangedPlayableSet _set{[](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.DurationInSeconds = 20;
  }};
  const TempFolder _folder;
  TestClock _clock;
  std::unique_ptr<GameServer> _server = Start();
  std::vector<std::unique_ptr<SelfPlayer>> _players;
};

TEST_F(OnlineTest, FourPlayersPlayAnEveningAndAreRewarded) {
  const auto matches = std::size_t(Times(1));
  for (std::size_t match = 1; match <= matches; ++match) {
    // One player loses the connection and comes back.
    SelfPlayer& unlucky = *_players[match % 4];
    ASSERT_TRUE(PlayUntil(IsInMatch));
    unlucky.Client.Link.DisconnectFromServer();
    ASSERT_TRUE(PlayUntil(
        [&](const auto& player) { return player.get() != &unlucky || !player->Client.Link.IsConnected(); }));
    unlucky.Client.Rooms.RoomExit();
    unlucky.Connect();
    if (match == matches) {
      for (const auto& player : _players) player->PlaysAgain = false;
    }
    ASSERT_TRUE(PlayUntil([&](const auto& player) { return player->Results.size() == match; }));
  }
  ASSERT_TRUE(PlayUntil(IsInMenu));
  ExpectAllArePaid(matches);
}

TEST_F(OnlineTest, LateAndReconnectedPlayersJoinTheSameMatch) {
  SelfPlayer& late = *_players[0];
  ASSERT_TRUE(PlayUntil([&](const auto&) {
    const BaseRoom* room = late.Client.Rooms.Room();
    return room != nullptr && room->Type() == RoomTypeCode::MatchMaking &&
           late.Client.StateMachine.State() == GameState::RoomEntered;
  }));
  late.HasDisplay = true;  // the views take long to load; pings keep the connection
  late.Client.Ping.Initialize();
  for (const auto& player : _players) player->PlaysAgain = player.get() != &late;
  ASSERT_TRUE(PlayUntil([&](const auto& player) {
    if (player.get() == &late) return true;
    const Match* match = player->Match() ? player->Match()->Core.Domain.template Get<Match>() : nullptr;
    return match != nullptr && match->State == MatchState::InProgress;
  }));
  for (const auto& player : _players) player->PlaysAgain = false;
  late.HasDisplay = false;
  late.Match()->StartSession();

  const std::unique_ptr<SelfPlayer> before = std::exchange(_players[1], MakePlayer("Bert"));
  _players[1]->PlaysAgain = false;
  ASSERT_TRUE(PlayUntil(IsInMatch));
  before->Stage.RunFrame(20ms);
  EXPECT_FALSE(before->Client.Link.IsConnected());

  ASSERT_TRUE(PlayUntil([](const auto& player) { return !player->Results.empty(); }));
  ASSERT_TRUE(PlayUntil(IsInMenu));
  ExpectAllArePaid(1);
}

TEST_F(OnlineTest, AMatchEndsWhenAllHaveLeft) {
  ASSERT_TRUE(PlayUntil(IsInMatch));
  for (const auto& player : _players) {
    player->PlaysAgain = false;
    player->Client.Rooms.RoomJoin(RoomTypeCode::Meta);
  }
  ASSERT_TRUE(PlayUntil(IsInMenu));
  for (const auto& player : _players) {
    EXPECT_EQ(_server->Matches.FindByPlayer(player->Client.User.UserId), nullptr);
    EXPECT_TRUE(player->Results.empty());
    player->Client.Rooms.RoomJoin(RoomTypeCode::MatchMaking);
  }
  ASSERT_TRUE(PlayUntil([](const auto& player) { return !player->Results.empty(); }));  // of the next match
}

}  // namespace
}  // namespace kelpo
