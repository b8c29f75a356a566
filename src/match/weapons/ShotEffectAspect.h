#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// A special effect of every n-th shot of a weapon.
class ShotEffect : public Entity, public ISubEntity {
 public:
  Property<int> ShotNumber{this, "ShotNumber"};  // n; 0: never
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

  void UpdateActiveEffects(int shotsMade);  // call it before every shot
};

}  // namespace kelpo
