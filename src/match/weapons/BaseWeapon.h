#pragma once

#include <functional>
#include <memory>

#include "definitions/WeaponDef.h"
#include "entities/Property.h"
#include "match/Timer.h"

namespace kelpo {

class AttributeSet;
class WeaponClipController;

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
  // Only where shots are decided, and only for a weapon with clip cells.
  std::unique_ptr<WeaponClipController> ClipController;

  ~BaseWeapon() override;

  const struct WeaponDef& WeaponDef() const;
  // All times are milliseconds.
  float Damage() const;
  int MaxAmmo() const;
  int ShootDelay() const;
  float ShootScatter() const;   // degrees; of a sector its angle
  float ShootDistance() const;  // as far as a bullet flies and a sector reaches
  int AimDelay() const;
  int BurstDelay() const;
  int BurstCount() const;
  float DotDamage() const;
  int DotDelay() const;
  int DotDuration() const;
  int ClipCells() const;
  int ClipCellRecoverDelay() const;
  float ThrowOffVelocity() const;
  float ThrowOffDecelerationVelocity() const;

  virtual float Range() const { return ShootDistance(); }
  virtual float DamageMultiplier() const { return 1; }

  bool UnlimitedAmmo() const { return MaxAmmo() == 0; }
  bool IsEmpty() const { return !UnlimitedAmmo() && Ammo == 0; }
  bool CanShoot() const;
  bool IsCurrent() const;  // in the hand of its player

  // The client shoots ahead without being told, so it hears also of a number that is the same here.
  void Refill(int ammo) { Ammo.Report(ammo); }
  void ResetClip();
  virtual void InitForBot() {}

 protected:
  BaseWeapon();
};

}  // namespace kelpo
