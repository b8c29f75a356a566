#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Hits all enemies in a sector and throws them back.
class SectorDamageWeapon final : public Weapon {
 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
