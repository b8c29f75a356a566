#pragma once

#include "match/NamedTimers.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/ShotEffectAspect.h"

namespace kelpo {

// Decides when a shot is made. Its heirs say what a shot does; only the server shoots.
class Weapon : public BaseWeapon {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<class ShotEffectAspect*> ShotEffectAspect{this, "ShotEffectAspect"};

 protected:
  Weapon() = default;
};

}  // namespace kelpo
