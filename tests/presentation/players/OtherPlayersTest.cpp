#include <gtest/gtest.h>

#include <map>

#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// The other players are bots, who die and respawn elsewhere. Now and then, the network delays all messages
// about them.
TEST(OtherPlayers, MoveSmoothlyToTheirPositions) {
  int falls = 0;
  for (int round = 0; round < Times(1); ++round) {
    Stage stage;
    WatchedMatch match(stage);
    std::map<const PlayerView*, Vector2> seen;
    for (TimeSpan time{}; time < 30s; time += 16ms) {
      if (time % 12s == 8s) match.Online.Server.Domain.All<Player>().back()->Kill(nullptr);
      const TimeSpan intoPause = time % 5s;
      match.Client.Delay = 200ms + (intoPause < 800ms ? intoPause : TimeSpan());
      match.RunFrame();
      for (const PlayerView* view : match.Client.World.Domain.All<PlayerView>()) {
        if (view->IsCurrent()) continue;
        if (!view->Object().IsActive()) {
          falls += int(seen.erase(view));
          continue;
        }
        const Vector2 place = view->Place().FlatPosition();
        const Vector2 before = std::exchange(seen.try_emplace(view, place).first->second, place);
        EXPECT_LT(Vector2::Distance(before, place), 0.5f);
        const float behind = Vector2::Distance(view->Model->ServerPosition(), place);
        EXPECT_TRUE(intoPause < 2s || behind < 0.5f) << behind;
      }
    }
  }
  EXPECT_GT(falls, 0);
}

}  // namespace
}  // namespace kelpo
