#include <gmock/gmock.h>

#include "definitions/EnemySettings.h"
#include "definitions/LevelDef.h"
#include "definitions/PlayerDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/WaveGenerator.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/BaseMatchScenario.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/MatchResults.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "physics/QuibWorld.h"
#include "protocol/ResourceType.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

struct MatchTest : testing::Test {
  class Match& CreateMatch() {
    return World.Add<class Match>([](class Match& it) { it.LocationId = 1; });
  }

  TestMatch World;
};

TEST_F(MatchTest, RunsFromTheCountdownToTheResults) {
  Match& match = CreateMatch();
  std::vector<Player*> players;
  for (int id = 1; id <= 4; ++id) players.push_back(&World.Join(id));
  std::vector<std::vector<int>> reported;
  const Disposable listening = match.OnMatchFinished.Subscribe([&](const MatchResults* results) {
    for (const PlayerScores* each : *results->PlayerResults)
      reported.push_back({each->Profile->NetId->Id, each->Score, each->Place, each->Rating});
  });

  match.StartMatch();
  World.Run(2900ms);
  EXPECT_EQ(match.State, MatchState::Starting);
  World.Run(200ms);
  EXPECT_EQ(match.State, MatchState::InProgress);
  World.Run(3s);
  const auto isAlive = [](const Player* player) { return !player->IsDead; };
  EXPECT_TRUE(std::ranges::all_of(players, isAlive));

  World.Run(match.PlayTimer()->Remained() - 100ms);
  EXPECT_TRUE(reported.empty());
  const int scores[] = {40, 10, 50, 40};
  for (int i = 0; i < 4; ++i) players[i]->Profile->Results->Score = scores[i];
  players[1]->Profile->Info->Resources[ResourceType::Rating] = 1;
  World.Run(200ms);
  EXPECT_THAT(reported, ElementsAre(ElementsAre(3, 50, 1, 4), ElementsAre(1, 40, 2, 2),
                                    ElementsAre(4, 40, 2, 2), ElementsAre(2, 10, 4, -1)))
      << "no rating falls below 0";

  // Only the participants are left, ready for another match.
  EXPECT_TRUE(match.IsDestroyed());
  EXPECT_TRUE(World.Domain.All<Actor>().empty());
  EXPECT_TRUE(World.Physics().Bodies().empty());
  for (const PlayerScores* each : World.Domain.All<PlayerScores>()) EXPECT_EQ(each->Score, 0);
  CreateMatch().StartMatch();
  World.Run(4s);
}

TEST_F(MatchTest, StartsAtOnceWithoutACountdown) {
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.LevelDefs[0].MatchStartCountdownInSeconds = 0; });
  Match& match = CreateMatch();
  match.StartMatch();
  EXPECT_EQ(match.State, MatchState::InProgress);
  EXPECT_TRUE(match.Scenario->IsActive);
}

TEST_F(MatchTest, RepeatedDelaysMayBeZero) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.PlayerDef->PlayerSpawnDelayMs = 0;
    for (CollectorInfo& each : it.LevelDefs[0].Collectors) each.TransferPackLoadTimeMs = 0;
    EnemySettings& enemies = it.EnemySettingsDefs[0];
    enemies.WaveDelayInSeconds = 0;
    enemies.WaveCount = 4;
    enemies.MinEnemiesWaveTrigger = -1;
    enemies.MaxEnemies = 1000;
  });
  Player& player = World.Join(1);
  CreateMatch().StartMatch();
  World.Run(4s);
  EXPECT_EQ(World.Domain.Get<WaveGenerator>()->WaveNumber, 4);

  for (int death = 0; death < 3; ++death) {
    player.Kill(nullptr);
    World.Run(300ms);
    EXPECT_FALSE(player.IsDead);
  }
  player.SpawnAt(World.Domain.Get<Collector>()->Position);
  World.Tick();
  player.Kelpos = 9;
  World.Run(1s);
  EXPECT_EQ(player.Kelpos, 0);
}

TEST_F(MatchTest, PlayersCarryKelposToACollector) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.LevelDefs[0].Objects = Empty;
    it.LevelDefs[0].EnemySpawnZones = Empty;
    it.LevelDefs[0].Collectors.resize(1);
  });
  Match& match = CreateMatch();
  Player& player = World.Join(1);
  match.StartMatch();
  World.Run(4s);
  Collector& collector = *World.Domain.Get<Collector>();

  const auto walkTo = [&](Vector2 place) {
    for (int tick = 0; tick < 100; ++tick) {
      const Vector2 way = place - player.ServerPosition();
      player.Profile->Input->WalkAxisToSend = way.Magnitude() < 0.3f ? Vector2() : way.Normalized();
      World.Tick();
    }
  };
  match.Arena->CreateKelposAt({1, 3}, 5);
  EXPECT_EQ(player.Kelpos, 0);
  walkTo({1, 3});
  EXPECT_EQ(player.Kelpos, 5);
  EXPECT_EQ(collector.CollectedCount, 0);
  walkTo(collector.Position);
  EXPECT_EQ(player.Kelpos, 0);
  EXPECT_EQ(collector.CollectedCount, 5);
  EXPECT_FALSE(collector.IsCollecting);
  const PlayerScores& scores = *player.Profile->Results;
  EXPECT_EQ(scores.TransferredKelpos, 5);
  EXPECT_EQ(scores.Score, 5 * match.LevelDef().ActivityRewards->PutOneKelpo);
}

}  // namespace
}  // namespace kelpo
