#pragma once

#include "entities/Signal.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"

namespace kelpo {

// The ordinary gun. The client of its player shoots at once, the server repeats it, and both count frames so
// that they send out the same bullets.
class PDWeapon final : public BaseWeapon {
 public:
  Signal<PDBullet*> ServerOnCreateBullet{this, "ServerOnCreateBullet", 1043};

  void SharedUpdate(bool isActive, bool runClientLogic, bool runServerLogic) override;
};

}  // namespace kelpo
