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

  // Once in every update of the player; `isActive` for the one in his hand. The client decides that a shot is
  // made, the server makes it.
  void SharedUpdate(bool isActive, bool runClientLogic, bool runServerLogic);

 protected:
  Weapon() = default;
};

}  // namespace kelpo
