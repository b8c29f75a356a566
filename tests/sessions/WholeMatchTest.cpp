#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/bots/BotEntity.h"
#include "sessions/fixtures/OnlineMatch.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// A short match with a spectator, who receives all changes without delay.
struct ShortMatch {
  ShortMatch() { RegisterScenarioTypes(); }

  // Calls `steer` once per second.
  void PlayToTheEnd(const std::function<void()>& steer = {}) {
    OnlineMatch::Client& spectator = Online.Join(9);
    Online.SendState(spectator);
    Match.StartMatch();
    while (!Match.IsDestroyed()) {
      if (steer) steer();
      Online.Run(1s);
      for (const Player* onServer : Online.Server.Domain.All<Player>()) {
        const Player& onClient = spectator.CopyOf(*onServer);
        ASSERT_LT(Vector2::Distance(onClient.ServerPosition(), onServer->ServerPosition()), 0.01f);
        ASSERT_NEAR(onClient.Health, onServer->Health, 0.01f);
        HasDeaths |= onServer->IsDead && onServer->Incarnation > 0;
      }
      for (const Enemy* onServer : Online.Server.Domain.All<Enemy>()) {
        const Enemy& onClient = spectator.CopyOf(*onServer);
        ASSERT_LT(Vector2::Distance(onClient.Position, onServer->Position), 0.01f);
        ASSERT_EQ(onClient.State, onServer->State);
      }
    }
    Online.Run(1s);
    EXPECT_THAT(Log.Complaints(), testing::IsEmpty());
    Difference = Online.DifferenceTo(spectator);
  }

  const TestLog Log;
  const ChangedPlayableSet Set{[](DefinitionsDto& it) { it.LevelDefs[0].DurationInSeconds = 40; }};
  OnlineMatch Online;
  class Match& Match = Online.Server.Add<class Match>([](auto& it) { it.LocationId = 1; });
  std::string Difference;
  bool HasDeaths = false;
};

// Four players with delays of 100 to 400 ms, who walk to the middle of the arena and are killed there.
TEST(WholeMatch, IsTheSameForAllClients) {
  ShortMatch match;
  std::vector<const Player*> players;  // each on its own client
  for (int id = 1; id <= 4; ++id) {
    const Player& onServer = match.Online.Server.Join(id);
    OnlineMatch::Client& client = match.Online.Join(id);
    match.Online.SendState(client);
    client.Delay = id * 100ms;
    players.push_back(&client.CopyOf(onServer));
  }
  match.PlayToTheEnd([&] {
    for (const Player* player : players) player->Profile->Input->WalkAxis = -player->Position().Normalized();
  });
  EXPECT_TRUE(match.HasDeaths);
  EXPECT_EQ(match.Difference, "");
}

// The spectator misses some things until the next state.
TEST(WholeMatch, ContinuesForAClientThatMissesEvents) {
  ShortMatch match;
  OnlineMatch::Client& spectator = match.Online.Join(9);
  match.Online.SendState(spectator);
  spectator.Session.AlterEvents = [](List<Bytes>& events) {
    std::erase_if(events, [n = 0](const Bytes&) mutable { return ++n % 2 == 0; });
  };
  for (int i = 0; i < 100; ++i) match.Match.Arena->CreateEnemy({1, 1}, 1, {});
  match.Online.Run(1s);
  match.Online.SendState(spectator);
  EXPECT_EQ(match.Online.DifferenceTo(spectator), "");
}

// Doesn't check `Difference`, since clients don't receive the ammunition of bots.
TEST(WholeMatch, ClientsSeeBotsWhereTheyAre) {
  ShortMatch match;
  for (int id = -4; id < 0; ++id) BotEntity::TakeOver(match.Online.Server.Join(id), {});
  match.PlayToTheEnd();
}

}  // namespace
}  // namespace kelpo
