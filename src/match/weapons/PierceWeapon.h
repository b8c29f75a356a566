#pragma once

#include "match/weapons/Weapon.h"

namespace kelpo {

// Hits every enemy on a line, even behind walls.
class PierceWeapon final : public Weapon {
 public:
  Service<class QuibWorld> World{this, "World"};

  using Weapon::Direction;  // the player's view shows the bolt in this direction

 protected:
  void PerformShoot() override;
};

}  // namespace kelpo
