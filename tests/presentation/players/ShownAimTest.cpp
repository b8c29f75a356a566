#include <gtest/gtest.h>

#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "presentation/players/ShownAim.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// The player presses the mouse button behind their back, and lets go soon. A blow begins in the first tick of
// the press, and the server only turns players who aim by hand when it is over.
TEST(ShownAim, PointsWhereABlowGoes) {
  constexpr int Bat = 2003;
  TestMatch::Prepare();
  OnlineMatch match;
  UserProfileEntry account = NewAccount(1);
  account.InventorySlot->WeaponStandard = Bat;
  Player& player = match.Server.Join(account);
  player.SpawnAt({0, 0});
  OnlineMatch::Client &own = match.Join(1), &other = match.Join(2);
  match.Run(300ms);
  Input& controls = *own.CopyOf(player).Profile->Input;
  ShownAim aims[] = {ShownAim(own.CopyOf(player)), ShownAim(other.CopyOf(player))};
  const auto run = [&](int ticks) {
    for (int i = 0; i < ticks; ++i) {
      match.Tick();
      for (ShownAim& aim : aims) aim.Update(false, 0.1f);
    }
  };
  controls.WalkAxis = Vector2(1, 0);
  run(10);
  for (const ShownAim& aim : aims) EXPECT_EQ(aim.Direction(), Vector2(1, 0));
  controls.DirectionAxis = Vector2(-1, 0);
  controls.IsManualAiming = true;
  run(1);
  controls.DirectionAxis = Vector2(0, 0);
  controls.IsManualAiming = false;
  for (int i = 0; i < 3; ++i) {
    run(1);
    for (const ShownAim& aim : aims) EXPECT_EQ(aim.Direction(), Vector2(-1, 0)) << i;
  }
}

}  // namespace
}  // namespace kelpo
