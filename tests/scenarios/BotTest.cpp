#include <fmt/format.h>
#include <gmock/gmock.h>

#include "definitions/BaseDataFacade.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "reactive/CompositeDisposable.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/bots/BotEntity.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// What a bot did in a match.
struct Deeds {
  int Score = 0, Kelpos = 0, Zombies = 0, Assists = 0, Deaths = 0;
  float LongestRest = 0;  // seconds, alive and on one spot
};

// A whole match of four bots in the server's world.
std::vector<Deeds> PlayMatch(int level, const std::vector<BotParameters>& parameters) {
  TestMatch world;
  RegisterScenarioTypes();
  Match& match = world.Add<Match>([&](Match& it) { it.LocationId = level; });
  std::vector<Player*> players;
  for (int i = 0; i < int(parameters.size()); ++i) {
    Player& player = world.Join(-1 - i);
    BotEntity::TakeOver(player, parameters[std::size_t(i)]);
    players.push_back(&player);
  }
  std::vector<Deeds> deeds(players.size());
  bool isOver = false;
  CompositeDisposable subscriptions;
  match.OnMatchFinished
      .Subscribe([&](MatchResults*) {
        isOver = true;
        for (std::size_t i = 0; i < players.size(); ++i) {
          const PlayerScores& scores = *players[i]->Profile->Results;
          deeds[i].Score = scores.Score;
          deeds[i].Kelpos = scores.TransferredKelpos;
          deeds[i].Zombies = scores.ZombiesKilled;
          deeds[i].Assists = scores.KillAssists;
        }
      })
      .AddTo(subscriptions);
  match.StartMatch();

  std::vector<bool> wasDead(players.size(), true);
  std::vector<Vector2> spots(players.size());
  std::vector<float> rests(players.size());
  for (int tick = 0; tick < 3000 && !isOver; ++tick) {
    ++world.CurrentFrameId;
    world.Tick();
    if (isOver) break;
    for (std::size_t i = 0; i < players.size(); ++i) {
      const bool isDead = players[i]->IsDead;
      deeds[i].Deaths += isDead && !wasDead[i];
      wasDead[i] = isDead;
      const Vector2 place = players[i]->ServerPosition();
      if (isDead || players[i]->IsTransferringKelpos || (place - spots[i]).Magnitude() > 0.3f) {
        spots[i] = place;
        rests[i] = 0;
      }
      deeds[i].LongestRest = std::max(deeds[i].LongestRest, rests[i] += 0.1f);
    }
  }
  EXPECT_TRUE(isOver);
  return deeds;
}

// With LONG_RUN, which prints what they did.
TEST(Bots, NobodyStandsAboutInAnEvening) {
  for (const int level : {1, 2, 3}) {
    for (int round = 0; round < Times(1); ++round) {
      for (const Deeds& it : PlayMatch(level, std::vector<BotParameters>(4))) {
        EXPECT_LT(it.LongestRest, 8);  // it looks every 5 s whether it has moved
        fmt::print("level {}: {} points, {} kelpos, {} zombies, {} assists, {} deaths, rested {:.1f} s\n",
                   level, it.Score, it.Kelpos, it.Zombies, it.Assists, it.Deaths, it.LongestRest);
      }
    }
  }
}

}  // namespace
}  // namespace kelpo
