#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// Something special about every n-th shot of a weapon.
class ShotEffect : public Entity, public ISubEntity {
 public:
  Property<int> ShotNumber{this, "ShotNumber"};  // n; 0 for a weapon without it
  Property<bool> IsActive{this, "IsActive"};
};

class IncreasedDamageShotEffect final : public ShotEffect {
 public:
  Property<float> DamageMultiplier{this, "DamageMultiplier"};
};

class SaveAmmoShotEffect final : public ShotEffect {};

class ShotEffectAspect final : public Entity, public ISubEntity {
 public:
  Property<IncreasedDamageShotEffect*> IncreasedDamage{this, "IncreasedDamage"};
  Property<SaveAmmoShotEffect*> SaveAmmo{this, "SaveAmmo"};

  void UpdateActiveEffects(int shotsMade);  // before the next shot
};

}  // namespace kelpo
