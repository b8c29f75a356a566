#pragma once

#include <functional>

#include "entities/Property.h"
#include "match/Timer.h"

namespace kelpo {

// What a player holds. All its numbers come from its definition and its level.
class BaseWeapon : public Entity {
 public:
  Property<int> WeaponDefId{this, "WeaponDefId", Replicated};
  Property<int> WeaponLevel{this, "WeaponLevel", Replicated};
  Property<class Profile*> Profile{this, "Profile", Replicated};
  Property<class Player*> Player{this, "Player", Replicated};
  Property<int> Ammo{this, "Ammo", Replicated};
  Property<Timer*> CooldownDelay{this, "CooldownDelay", Replicated};
  Property<bool> IsAimDelayInProgress{this, "IsAimDelayInProgress", Replicated};
  Property<bool> IsAimingOnTap{this, "IsAimingOnTap", Replicated};
  Property<bool> IsPerformingLongAttack{this, "IsPerformingLongAttack", Replicated};

  std::function<void(float damage)> DamageEmitted;  // for whoever measures it

 protected:
  BaseWeapon() = default;
};

}  // namespace kelpo
