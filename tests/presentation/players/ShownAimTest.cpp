#include <gtest/gtest.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/players/ShownAim.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// The player strikes behind their back while running. Then they let go or aim elsewhere, before the blow is
// over.
TEST(ShownAim, PointsWhereABlowGoes) {
  OnlineMatch match;
  UserProfileEntry account = NewAccount(1);
  account.InventorySlot->WeaponStandard = items::Bat;
  Player& player = match.Server.Join(account);
  player.SpawnAt({0, 0});
  OnlineMatch::Client &own = match.Join(1), &other = match.Join(2);
  match.Run(300ms);
  Input& controls = *own.CopyOf(player).Profile->Input;
  const auto& isStriking = player.CurrentWeapon()->IsPerformingLongAttack;
  ShownAim aims[] = {ShownAim(own.CopyOf(player)), ShownAim(other.CopyOf(player))};
  const auto run = [&](int ticks) {
    for (int i = 0; i < ticks; ++i) {
      const bool wasStriking = isStriking;
      match.Tick();
      for (ShownAim& aim : aims) aim.Update(isStriking && !wasStriking, 0.1f);
    }
  };
  const auto aimAt = [&](Vector2 direction) {
    controls.DirectionAxis = direction;
    controls.IsManualAiming = direction != Vector2::Zero;
  };
  constexpr Vector2 Ahead{1, 0}, Behind{-1, 0}, Up{0, 1};
  controls.WalkAxis = Ahead;
  for (const Vector2 next : {Vector2::Zero, Up}) {
    run(10);
    aimAt(Behind);
    run(1);
    aimAt(next);
    for (int i = 0; i < 5; ++i) {
      run(1);
      for (const ShownAim& aim : aims) EXPECT_EQ(aim.Direction(), Behind) << "in tick " << i;
    }
    run(5);  // the next blow, if the player holds the button
    for (const ShownAim& aim : aims) EXPECT_EQ(aim.Direction(), next == Up ? Up : Ahead);
  }
}

}  // namespace
}  // namespace kelpo
