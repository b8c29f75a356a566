#include <gtest/gtest.h>

#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/bots/BotStarter.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

TEST(BotStarter, PlaysForAClientUntilTheMatchEnds) {
  RegisterScenarioTypes();
  OnlineMatch online;
  auto& match = online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  const Player& player = online.Server.Join(1);
  OnlineMatch::Client& client = online.Join(1);
  auto& starter = client.World.Container.Create<BotStarter>();
  int stops = 0;
  starter.StopAction = [&] { ++stops; };
  online.SendState(client);
  starter.Match = client.World.Domain.Get<Match>();
  match.StartMatch();
  for (int i = 0; i < 600; ++i) {
    starter.Step();
    online.Tick();
  }
  EXPECT_GT(player.Profile->Results->Score, 50);
  EXPECT_EQ(stops, 0);
  match.State = MatchState::Finishing;
  online.Tick();
  EXPECT_GT(stops, 0);
}

}  // namespace
}  // namespace kelpo
