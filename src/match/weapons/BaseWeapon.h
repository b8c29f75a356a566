#pragma once

#include <functional>
#include <memory>

#include "definitions/WeaponDef.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/AttributeSet.h"
#include "match/Timer.h"

namespace kelpo {

class WeaponClipController;

// What a player holds. All its numbers come from its definition and its level.
class BaseWeapon : public Entity, public IPredicted {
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
  // Where shots are decided or checked, and only for a weapon with clip cells.
  std::unique_ptr<WeaponClipController> ClipController;

  ~BaseWeapon() override;

  const struct WeaponDef& WeaponDef() const;
  float Damage() const { return ValueOf(AttributeType::WeaponDamage); }
  int MaxAmmo() const { return IntOf(AttributeType::WeaponMaxAmmo); }
  // Degrees; of a sector its angle.
  float ShootScatter() const { return ValueOf(AttributeType::WeaponShootScatter); }
  // As far as a bullet flies and a sector reaches.
  float ShootDistance() const { return ValueOf(AttributeType::WeaponShootDistance); }
  int BurstCount() const { return IntOf(AttributeType::WeaponBurstCount); }
  int ClipCells() const { return IntOf(AttributeType::WeaponClipCells); }
  // Milliseconds.
  int ShootDelay() const { return IntOf(AttributeType::WeaponShootDelay); }
  int AimDelay() const { return IntOf(AttributeType::WeaponAimDelay); }
  int BurstDelay() const { return IntOf(AttributeType::WeaponBurstDelay); }
  int ClipCellRecoverDelay() const { return IntOf(AttributeType::WeaponClipCellRecoveryDelay); }
  // What it does besides.
  float DotDamage() const { return ValueOf(AttributeType::WeaponDotDamage); }
  int DotDelay() const { return IntOf(AttributeType::WeaponDotDelay); }
  int DotDuration() const { return IntOf(AttributeType::WeaponDotDuration); }
  float ThrowOffVelocity() const { return ValueOf(AttributeType::WeaponThrowOffVelocity); }
  float ThrowOffDecelerationVelocity() const {
    return ValueOf(AttributeType::WeaponThrowOffDecelerationVelocity);
  }

  virtual float Range() const { return ShootDistance(); }
  virtual float DamageMultiplier() const { return 1; }

  bool UnlimitedAmmo() const { return MaxAmmo() == 0; }
  bool IsEmpty() const { return !UnlimitedAmmo() && Ammo == 0; }
  bool CanShoot() const;
  bool IsCurrent() const;  // in the hand of its player

  // Once in every update of its player; `isActive` for the one in his hand. The client decides that a shot is
  // made, the server makes it.
  virtual void SharedUpdate(bool isActive, bool runClientLogic, bool runServerLogic) = 0;

  // The client shoots ahead without being told, so it hears also of a number that is the same here.
  void Refill(int ammo) { Ammo.Report(ammo); }
  void InitClip();  // here shots are decided, or checked
  void ResetClip();

  bool IsPredictedHere(std::string_view property) const override;

 protected:
  BaseWeapon();

  // Here the client says that a shot is made, and the server reads what it said. Who keeps a clip sees to it
  // that there was a cell for it.
  bool IsShotMade(bool runClientLogic);

 private:
  float ValueOf(AttributeType type) const {
    return _attributes.GetCurrentValue(type, WeaponDef(), WeaponLevel);
  }
  int IntOf(AttributeType type) const { return Mathf::ToInt(ValueOf(type)); }

  mutable ItemAttributes _attributes;
};

}  // namespace kelpo
