#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Hits every enemy on a line, even behind walls.
class PierceWeapon final : public Weapon {
 public:
  Service<class QuibWorld> World{this, "World"};

 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
