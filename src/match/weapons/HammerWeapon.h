#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Hits all around a point in front, and stuns them.
class HammerWeapon final : public Weapon {
 public:
  float Range() const override;

 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
