#include <gtest/gtest.h>

#include <algorithm>

#include "definitions/ObstacleDef.h"
#include "engine/picture/SpriteRenderer.h"
#include "match/players/Player.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/things/ObstacleView.h"

namespace kelpo {
namespace {

TEST(ObstacleView, FadesWhileItCoversThePlayer) {
  Stage stage;
  WatchedMatch match(stage, 1, true);
  match.Run(950ms);
  const std::vector<ObstacleView*> obstacles = match.Client.World.Domain.All<ObstacleView>();
  const ObstacleView& tree =
      **std::ranges::find_if(obstacles, [](const ObstacleView* it) { return it->Kind->Name == "Tree"; });
  for (const float y : {1.0f, -1.0f}) {
    match.Online.Server.Domain.All<Player>().front()->SpawnAt(tree.Place().FlatPosition() + Vector2{0, y});
    match.Run(950ms);
    EXPECT_EQ(tree.Object().Find("Picture")->Get<SpriteRenderer>()->Color->a < 1, y > 0);
  }
}

}  // namespace
}  // namespace kelpo
