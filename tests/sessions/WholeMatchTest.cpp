#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/Enemy.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "sessions/fixtures/OnlineMatch.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// Four players who only stand there and die, 100 to 400 ms away, and somebody close by who watches them.
TEST(WholeMatch, IsTheSameForWhoeverWatches) {
  const TestLog log;
  OnlineMatch online;
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.LevelDefs[0].DurationInSeconds = 40; });
  Match& match = online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  for (int id = 1; id <= 4; ++id) online.Server.Join(id);
  for (int id = 1; id <= 4; ++id) {
    OnlineMatch::Guest& player = online.Join(id);
    online.SendState(player);
    player.Delay = id * 100ms;
  }
  OnlineMatch::Guest& spectator = online.Join(9);
  online.SendState(spectator);

  match.StartMatch();
  while (!match.IsDestroyed()) {
    online.Run(1s);
    for (const Player* there : online.Server.Domain.All<Player>()) {
      const Player& here = spectator.Own(*there);
      ASSERT_LT(Vector2::Distance(here.ServerPosition(), there->ServerPosition()), 0.01f);
      ASSERT_NEAR(here.Health, there->Health, 0.01f);
    }
    for (const Enemy* there : online.Server.Domain.All<Enemy>()) {
      const Enemy& here = spectator.Own(*there);
      ASSERT_LT(Vector2::Distance(here.Position, there->Position), 0.01f);
      ASSERT_EQ(here.State, there->State);
    }
  }
  online.Run(1s);
  EXPECT_EQ(online.DifferenceTo(spectator), "");
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
