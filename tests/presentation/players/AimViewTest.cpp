#include <gtest/gtest.h>

#include "definitions/InitialInventoryDef.h"
#include "definitions/WeaponDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/players/AimView.h"

namespace kelpo {
namespace {

// This is also true for a hammer, whose blow has a radius of its own.
TEST(AimView, ShowsTheRangeFromTheDefinition) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.InitialInventoryDef->InitialSlots->WeaponUltimate = items::Hammer;
    for (WeaponDef& weapon : it.WeaponDefs) {
      if (weapon.Id == items::Hammer) weapon.AttributeBaseValues[AttributeType::WeaponShootDistance] = 2.5f;
    }
  });
  Stage stage;
  WatchedMatch match(stage, 1, true);
  match.Run(320ms);
  match.Online.Server.Domain.Get<Player>()->GetUltimateWeapon()->Refill(10);
  match.Run(320ms);
  const AimView& aim = *match.Client.World.Domain.Get<AimView>();
  aim.Model->Profile->Input->CurrentWeapon = 1;
  match.Run(320ms);
  EXPECT_EQ(aim.Object().Find("Cone/Fill")->Get<MeshRenderer>()->Mesh().Points.front().x, 2.5f);
}

}  // namespace
}  // namespace kelpo
