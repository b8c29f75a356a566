#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Hits and stuns all enemies around a point in front of the player.
class HammerWeapon final : public Weapon {
 public:
  float Range() const override;

 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
