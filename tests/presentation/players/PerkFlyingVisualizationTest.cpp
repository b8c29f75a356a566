#include <gmock/gmock.h>

#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PerkFlyingVisualization.h"
#include "presentation/players/PlayerView.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

class PerkFlyingVisualizationTest : public testing::Test, protected QuietMatch {};

TEST_F(PerkFlyingVisualizationTest, FliesOverTheHeadsAndLands) {
  const TestLog log;
  const SceneObject& view = _self->PerkFlyingVisualization->Object();
  const SceneObject& flying = *view.Children().at(0);
  const SceneObject& landing = *view.Children().at(1);
  EXPECT_FALSE(flying.IsActive() || landing.IsActive());

  Player& player = OnServer();
  const Vector2 start = player.ServerPosition(), target = start + Vector2{4, 0};
  (*player.Profile->Perks)[0]->SetCooldown(10'000, true);
  player.Profile->Input->ApplyPerk.Call({std::uint8_t(0), target});
  RunUntil([&] { return flying.IsActive(); });
  RunFor(200ms);
  const Vector2 midway = flying.Transform().FlatPosition();
  EXPECT_NEAR(midway.x - start.x, 2, 1);
  EXPECT_GT(midway.y - start.y, 1.5f);
  EXPECT_FALSE(landing.IsActive());
  RunUntil([&] { return landing.IsActive(); });
  EXPECT_EQ(landing.Transform().FlatPosition(), target);
  RunFor(100ms);
  EXPECT_LT(Vector2::Distance(flying.Transform().FlatPosition(), target), 0.01f);
  EXPECT_THAT(log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
