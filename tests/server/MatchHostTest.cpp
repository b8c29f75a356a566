#include <SQLiteCpp/Database.h>

#include <thread>

#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/WeaponClipController.h"
#include "protocol/Form.h"
#include "server/fixtures/ServerTest.h"
#include "support/LongRun.h"
#include "support/Memory.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::SizeIs;

class MatchHostTest : public ServerTest {
 protected:
  // Enters an announced match.
  void Enter(RawClient& player) {
    player.Join(RoomTypeCode::PVP);
    player.Send(ReadyMsg());
    Run({});
  }
  // Lets the players queue until their match is found, and enters it. Bots take the free places: the first
  // one after 5 s, each other one 3 s later.
  void StartMatch(std::initializer_list<RawClient*> players) {
    for (RawClient* player : players) player->Join(RoomTypeCode::MatchMaking);
    Run(15s - 3s * int(players.size()));
    for (RawClient* player : players) Enter(*player);
  }
  // The player's character in the server's world.
  kelpo::Player& CharacterOf(RawClient& player) const {
    const auto id = int(player.Last<AuthResponse>().UserId);
    const auto all = _server->Matches.FindByPlayer(id)->World().Domain.All<kelpo::Player>();
    return **std::ranges::find(all, id, &kelpo::Player::NetPlayerOwner);
  }
  // A new connection of a player whose last one was lost.
  std::unique_ptr<RawClient> Reconnect(const std::string& name, RoomTypeCode room = RoomTypeCode::Null) {
    auto player = std::make_unique<RawClient>(_network.MakeClient);
    player->LogIn("device of " + name);
    player->Join(room);
    return player;
  }
};

TEST_F(MatchHostTest, PaysOnlyPlayersWhoStay) {
  const auto anna = Player("Anna"), bobby = Player("Bobby"), carla = Player("Carla");
  StartMatch({anna.get(), bobby.get(), carla.get()});
  Play({anna.get(), bobby.get(), carla.get()}, 10s);
  EXPECT_THAT(anna->TakeMessages(), testing::HasSubstr("StateMsg EventsMsg EventsMsg"));

  // One player gives up; another loses the connection and comes back.
  bobby->Join(RoomTypeCode::Meta);
  const auto again = Reconnect("Carla");
  Run({});
  EXPECT_EQ(again->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::PVP);
  again->Send(ReadyMsg());
  Play({anna.get(), again.get()}, 220s);

  ASSERT_THAT(anna->Last<MatchResultsResponse>().Results, SizeIs(4));
  EXPECT_EQ(anna->Last<MatchResultsResponse>().Results[0].Place, 1);
  EXPECT_EQ(again->Last<MatchResultsResponse>().Results, anna->Last<MatchResultsResponse>().Results);
  EXPECT_EQ(anna->TakeMessages().find("QuitPvPRoom"), std::string::npos) << "that would close the results";

  const auto experience = [&](RawClient& player) {
    player.Join(RoomTypeCode::Meta);
    player.Send(GetProfileRequest());
    Run({});
    return player.Profile().Resources.ValueOr(ResourceType::Experience, 0);
  };
  EXPECT_GT(experience(*anna), 0);
  EXPECT_GT(experience(*again), 0);
  EXPECT_EQ(experience(*bobby), 0);
  EXPECT_EQ(bobby->TakeMessages().find("MatchResultsResponse"), std::string::npos);
}

TEST_F(MatchHostTest, LogsPlayersAndMatches) {
  const ShortMatches set;
  const TestLog log;
  {
    const auto anna = Player("Anna"), bobby = Player("Bobby");
    StartMatch({anna.get(), bobby.get()});
    Play({anna.get(), bobby.get()}, 25s);
  }
  Run({});
  std::vector<std::string> lines = log.Lines();
  std::erase_if(
      lines, std::not_fn(testing::Matches(testing::ContainsRegex("(PlayerSession|GameServer|Matches): "))));
  EXPECT_THAT(lines,
              testing::ElementsAre(
                  "Information GameServer: Player 1 logged in from 127.0.0.1; 1 online",
                  "Information PlayerSession: Player 1 registered as Anna",
                  "Information GameServer: Player 2 logged in from 127.0.0.1; 2 online",
                  "Information PlayerSession: Player 2 registered as Bobby",
                  "Information Matches: Started a match of players 1 (Anna), 2 (Bobby) in level 1; 1 running",
                  "Information Matches: A match of players 1 (Anna), 2 (Bobby) in level 1 ended after 24 s; "
                  "0 running",
                  "Information GameServer: Player 2 (Bobby) disconnected; 1 online",
                  "Information GameServer: Player 1 (Anna) disconnected; 0 online"));
}

TEST_F(MatchHostTest, SendsResultsEvenIfNobodyCanBePaid) {
  const ShortMatches set;
  const auto anna = Player("Anna");
  StartMatch({anna.get()});
  SQLite::Database(_folder.Path() / "players.db", SQLite::OPEN_READWRITE)
      .exec("UPDATE players SET profile = '[]'");
  Play({anna.get()}, 30s);
  EXPECT_THAT(anna->Last<MatchResultsResponse>().Results, SizeIs(4));
}

TEST_F(MatchHostTest, StoresRewardsLaterIfTheDiskIsFull) {
  const ShortMatches set;
  const auto anna = Player("Anna");
  StartMatch({anna.get()});
  SQLite::Database disk(_folder.Path() / "players.db", SQLite::OPEN_READWRITE);
  disk.exec("CREATE TRIGGER is_full BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'full'); END");
  Play({anna.get()}, 30s);
  const auto experience = [&] { return Stored(1).Resources.ValueOr(ResourceType::Experience, 0); };
  const int paid = experience();
  EXPECT_GT(paid, 0);

  disk.exec("DROP TRIGGER is_full");
  Restart();
  EXPECT_EQ(experience(), paid);
}

TEST_F(MatchHostTest, PaysCurrentResultsWhenTheServerCloses) {
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  StartMatch({anna.get()});
  Play({anna.get()}, 10s);
  bobby->Join(RoomTypeCode::MatchMaking);
  Play({anna.get()}, 12s);  // the match waits for Bobby
  _server->Close();
  RawClient carla(_network.MakeClient);
  Run(1s);
  EXPECT_FALSE(carla.IsConnected());
  EXPECT_FALSE(_server->HasClosed()) << "the players need time to receive the results";
  ASSERT_THAT(anna->Last<MatchResultsResponse>().Results, SizeIs(4));
  EXPECT_EQ(bobby->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Meta);
  Run(2s);
  EXPECT_TRUE(_server->HasClosed());

  Restart();
  const auto experience = [&](int player) {
    return Stored(player).Resources.ValueOr(ResourceType::Experience, 0);
  };
  EXPECT_EQ(experience(1),
            std::ranges::find(anna->Last<MatchResultsResponse>().Results, 1, &MatchResultDto::ProfileId)
                ->Experience);
  EXPECT_EQ(experience(2), 0);
}

TEST_F(MatchHostTest, MatchesKeepTheirOffsetAfterAPause) {
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  for (const RawClient* player : {anna.get(), bobby.get()}) {
    _server->Matches.Begin(std::vector(1, player->Profile()), 1);
    _clock.Pass(50ms);
  }
  _clock.Pass(5s);
  _server->Run({});
  EXPECT_EQ(_server->Matches.UntilNextTick(), 50ms);
}

TEST_F(MatchHostTest, CatchesUpStepByStepSoThatThePlayersAreHeardInBetween) {
  const auto anna = Player("Anna");
  StartMatch({anna.get()});
  _network.Run();
  anna->TakeMessages();
  _clock.Pass(650ms);  // 700 ms since the last tick
  for (const char* ticks : {"EventsMsg EventsMsg EventsMsg EventsMsg", "EventsMsg EventsMsg EventsMsg"}) {
    _server->Run({});
    _network.Run();
    EXPECT_EQ(anna->TakeMessages(), ticks);
  }
}

TEST_F(MatchHostTest, SaysOnceAMinuteThatTheServerIsOverloaded) {
  // Each look at this clock takes 300 ms, and a tick takes one while the match waits for its players.
  struct SlowClock final : IClock {
    DateTime Now() const override { return Clock.Pass(300ms), Clock.Now(); }
    mutable TestClock Clock;
  } clock;
  const TestLog log;
  const TempFolder folder;
  MemoryNetwork network;
  GameServer server({.DataFolder = folder.Path(), .Threads = 0}, network.MakeServer, clock);
  server.Matches.Begin(std::vector(1, Economy::NewProfile(1, "Anna", {})), 1);
  const DateTime start = clock.Clock.Now();
  while (clock.Clock.Now() - start < 50s) server.Matches.Update();
  const auto isWarning = [](const std::string& line) { return line.find("too slow") != line.npos; };
  EXPECT_EQ(std::ranges::count_if(log.Lines(), isWarning), 1);
}

TEST_F(MatchHostTest, PlayersCatchUpAfterEachPauseOfTheServer) {
  const auto anna = Player("Anna");
  StartMatch({anna.get()});
  Play({anna.get()}, 5s);
  auto& clip = *CharacterOf(*anna).CurrentWeapon()->ClipController;
  for (int i = 0; i < 3; ++i) {
    while (clip.UseCell(0)) continue;  // it will be full again after 15 steps of the player
    for (int tick = 0; tick < 15; ++tick) anna->Send(ReadyMsg());
    _clock.Pass(1500ms);
    _server->Run({});
    EXPECT_EQ(clip.FullCellsCount(), 5);
  }
}

TEST_F(MatchHostTest, DisconnectsClientsThatSendTooManyEvents) {
  const auto anna = Player("Anna"), bobby = Player("Bobby"), carla = Player("Carla");
  StartMatch({anna.get(), bobby.get(), carla.get()});
  const auto act = [&](RawClient& player, std::size_t count) {
    ReadyMsg input;
    input.NetControllersEvents.resize(count);
    player.Send(std::move(input));
    Run(100ms);
  };
  act(*anna, 1000);
  for (int i = 0; i < 10; ++i) act(*bobby, 10);
  act(*carla, 1);
  EXPECT_FALSE(anna->IsConnected());
  EXPECT_FALSE(bobby->IsConnected());
  EXPECT_TRUE(carla->IsConnected());
}

TEST_F(MatchHostTest, DisconnectsSilentClientsButNotAfterAPauseOfTheServer) {
  const auto anna = Player("Anna");
  anna->Join(RoomTypeCode::MatchMaking);
  Run(12s);
  RawClient bobby(_network.MakeClient);
  Enter(*anna);
  _clock.Pass(12s);
  Run(9s);
  EXPECT_TRUE(bobby.IsConnected());
  Run(2s);
  EXPECT_FALSE(bobby.IsConnected());
  Run(8s);
  EXPECT_TRUE(anna->IsConnected());
  Run(2s);
  EXPECT_FALSE(anna->IsConnected());
}

// 200 players are in 50 matches when the network fails for ten seconds.
TEST_F(MatchHostTest, ANetworkFailureCostsNobodyTheirMatch) {
  const ShortMatches set;
  const auto name = [](int player) { return "Anna" + std::to_string(player); };
  std::vector<std::unique_ptr<RawClient>> players;
  for (int i = 0; i < 200; ++i) {
    players.push_back(Player(name(i)));
    players.back()->Join(RoomTypeCode::MatchMaking);
  }
  for (const auto& player : players) player->Join(RoomTypeCode::PVP);
  Play(players, 5s);
  players.clear();
  Run(10s);

  for (int i = 0; i < 200; ++i) players.push_back(Reconnect(name(i)));
  Play(players, 20s);
  for (const auto& player : players) {
    const auto id = player->Last<AuthResponse>().UserId;
    ASSERT_EQ(player->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::PVP);
    EXPECT_THAT(player->Last<MatchResultsResponse>().Results,
                testing::Contains(testing::Field(&MatchResultDto::ProfileId, id)));
    const UserProfileEntry paid = Stored(id);
    EXPECT_TRUE(paid.Level > 1 || paid.Resources.ValueOr(ResourceType::Experience, 0) > 0) << id;
  }
}

TEST_F(MatchHostTest, AMatchEndsWhenItsLastPlayerEntersAnother) {
  const TestLog log;
  const auto hasEnded = [&log] {
    return testing::Value(log.Lines(), testing::Contains(testing::HasSubstr("ended after")));
  };
  auto anna = Player("Anna"), bobby = Player("Bobby");
  StartMatch({anna.get(), bobby.get()});
  anna.reset();
  bobby.reset();
  Run(10s);
  anna = Reconnect("Anna", RoomTypeCode::MatchMaking);
  Run(1s);
  EXPECT_FALSE(hasEnded());
  bobby = Reconnect("Bobby", RoomTypeCode::MatchMaking);
  Run(1s);
  EXPECT_TRUE(hasEnded());
}

TEST_F(MatchHostTest, BulletsOfPlayersWhoLeaveFlyOn) {
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  StartMatch({anna.get(), bobby.get()});
  Play({anna.get(), bobby.get()}, 5s);

  const kelpo::Player& shooter = CharacterOf(*anna);
  const auto isBulletFlying = [&] {
    return std::ranges::any_of(shooter.GetAll<PDBullet>(), [&](const PDBullet* it) {
      return it->OwnerProfile == shooter.Profile && !it->IsDead;
    });
  };
  shooter.Profile->Input->IsManualAiming = shooter.Profile->Input->ShootWasMade = true;
  anna->Send(ReadyMsg());
  Run(100ms);
  ASSERT_TRUE(isBulletFlying());
  anna->Join(RoomTypeCode::Meta);
  Play({bobby.get()}, 2s);
  EXPECT_FALSE(isBulletFlying());
}

// Three matches compute their ticks in parallel. Most useful with the preset `threads`.
TEST_F(MatchHostTest, MatchesRunInParallel) {
  const ShortMatches set;
  std::vector<std::unique_ptr<RawClient>> players;
  for (int i = 0; i < 12; ++i) {
    players.push_back(Player("Anna" + std::to_string(i)));
    players.back()->Join(RoomTypeCode::MatchMaking);
  }
  for (const auto& player : players) Enter(*player);
  Play(players, 30s);
  for (const auto& player : players) {
    EXPECT_THAT(player->Last<MatchResultsResponse>().Results,
                testing::Contains(testing::Field(&MatchResultDto::ProfileId, player->Profile().Id)));
  }
}

// Another thread builds it. Most useful with the preset `threads`.
TEST_F(MatchHostTest, PlayersMayComeAndGoWhileTheirMatchIsBuilt) {
  _server.reset();
  _server = std::make_unique<GameServer>(
      GameServer::Options{.DataFolder = _folder.Path(), .BuildsInBackground = true}, _network.MakeServer,
      _clock);
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  const std::vector<UserProfileEntry> both{anna->Profile(), bobby->Profile()};
  for (const UserProfileEntry& player : both) _server->Matches.Begin(std::vector(1, player), 1);
  anna->Join(RoomTypeCode::Meta);
  const auto again = Reconnect("Bobby");
  Run({});
  EXPECT_EQ(_server->Matches.FindByPlayer(both[0].Id), nullptr);
  ASSERT_EQ(again->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::PVP);

  do {
    again->Send(ReadyMsg());
    Run(100ms);
  } while (again->TakeMessages().find("EventsMsg") == std::string::npos);
  _server->Matches.Begin(std::vector(1, both[0]), 1);
  _server->Close();
  EXPECT_EQ(_server->Matches.FindByPlayer(both[0].Id), nullptr);
}

TEST_F(MatchHostTest, ReturnsPlayersToTheMenuIfAMatchCantStart) {
  const auto anna = Player("Anna");
  anna->Join(RoomTypeCode::MatchMaking);
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.EnemySettingsDefs = Empty; });
  Run(15s);
  EXPECT_TRUE(anna->IsConnected());
  EXPECT_EQ(anna->Last<JoinRoomResponse>().Descriptor->RoomCode, RoomTypeCode::Meta);
}

// Ids in a match have 32 bits, and negative ones belong to bots.
TEST_F(MatchHostTest, PaysPlayersWithLargeIds) {
  const auto anna = Player("Anna");
  SQLite::Database(_folder.Path() / "players.db", SQLite::OPEN_READWRITE)
      .exec("UPDATE sqlite_sequence SET seq = 3000000000");
  Restart();
  const ShortMatches set;
  const auto bobby = Player("Bobby");
  StartMatch({bobby.get()});
  Play({bobby.get()}, 40s);
  EXPECT_THAT(bobby->TakeMessages(), testing::HasSubstr("MatchResultsResponse"));
}

TEST_F(MatchHostTest, AnErrorInAMatchEndsItButNoConnection) {
  const auto anna = Player("Anna"), bobby = Player("Bobby");
  for (RawClient* player : {anna.get(), bobby.get()}) player->Join(RoomTypeCode::MatchMaking);
  Run(12s);
  Enter(*anna);
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.LevelDefs = Empty; });
  Enter(*bobby);  // the last player, so the match would begin now
  Run(1s);
  for (RawClient* player : {anna.get(), bobby.get()}) {
    EXPECT_EQ(player->Last<QuitPvPRoom>().Reason, QuitPvPRoomReason::PvPLogicError);
    EXPECT_TRUE(player->IsConnected());
  }
}

// The level's rewards can't be drawn, so there are no results.
TEST_F(MatchHostTest, AMatchThatFailsAtItsEndReturnsItsPlayersToTheMenu) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) {
      level.DurationInSeconds = 20;
      level.MatchRewards->Experience = IntegerInterval{2, 1};
    }
  });
  const auto anna = Player("Anna");
  StartMatch({anna.get()});
  Play({anna.get()}, 30s);
  EXPECT_EQ(anna->Last<QuitPvPRoom>().Reason, QuitPvPRoomReason::PvPLogicError);
}

// LONG_RUN=25 plays a hundred matches.
TEST_F(MatchHostTest, FreesItsMemory) {
  const ShortMatches set;
  const auto anna = Player("Anna");
  std::size_t before = 0;
  for (int match = 1; match <= Times(4); ++match) {
    StartMatch({anna.get()});
    Play({anna.get()}, 30s);
    anna->Join(RoomTypeCode::Meta);
    Run(1s);
    anna->TakeMessages();
    if (match != Times(4) / 2) continue;
    std::this_thread::sleep_for(100ms);  // another thread frees the match
    before = MemoryInUse();
  }
  const auto hasGrown = [&] { return MemoryInUse() > before + 50'000; };  // a match takes megabytes
  for (int i = 0; i < 100 && hasGrown(); ++i) std::this_thread::sleep_for(50ms);
  EXPECT_FALSE(hasGrown());
}

}  // namespace
}  // namespace kelpo
