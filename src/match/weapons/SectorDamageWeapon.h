#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Sweeps a sector and throws back whom it hits.
class SectorDamageWeapon final : public Weapon {
 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
