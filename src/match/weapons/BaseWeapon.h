#pragma once

#include <functional>
#include <memory>

#include "definitions/WeaponDef.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/AttributeSet.h"
#include "match/StepInterfaces.h"
#include "match/Timer.h"

namespace kelpo {

class WeaponClipController;

// A player's weapon. All its numbers depend on its definition and its level.
class BaseWeapon : public Entity, public IPredicted {
 public:
  Property<int> WeaponDefId{this, "WeaponDefId", Replicated};
  Property<int> WeaponLevel{this, "WeaponLevel", Replicated};
  Property<class Profile*> Profile{this, "Profile", Replicated};
  Property<class Player*> Player{this, "Player", Replicated};
  Property<int> Ammo{this, "Ammo", Replicated};
  // The pause between two shots, for views and sounds. It doesn't decide when the next shot is possible: for
  // that, each weapon counts its updates.
  Property<Timer*> CooldownDelay{this, "CooldownDelay", Replicated};
  Property<bool> IsAimDelayInProgress{this, "IsAimDelayInProgress", Replicated};
  Property<bool> IsAimingOnTap{this, "IsAimingOnTap", Replicated};
  Property<bool> IsPerformingLongAttack{this, "IsPerformingLongAttack", Replicated};

  std::function<void(float damage)> DamageEmitted;  // may be empty; for measuring the damage
  // Null if the weapon has no clip cells. It exists where shots are decided (the player's client) and where
  // they are checked (the server).
  std::unique_ptr<WeaponClipController> ClipController;

  ~BaseWeapon() override;

  const struct WeaponDef& WeaponDef() const;
  float Damage() const { return ValueOf(AttributeType::WeaponDamage); }
  int MaxAmmo() const { return IntOf(AttributeType::WeaponMaxAmmo); }
  // The spread of the bullets or the angle of the sector, in degrees.
  float ShootScatter() const { return ValueOf(AttributeType::WeaponShootScatter); }
  // The range of the bullets or the radius of the sector.
  float ShootDistance() const { return ValueOf(AttributeType::WeaponShootDistance); }
  int BurstCount() const { return IntOf(AttributeType::WeaponBurstCount); }
  int ClipCells() const { return IntOf(AttributeType::WeaponClipCells); }
  // Milliseconds.
  int ShootDelay() const { return IntOf(AttributeType::WeaponShootDelay); }
  int AimDelay() const { return IntOf(AttributeType::WeaponAimDelay); }
  int BurstDelay() const { return IntOf(AttributeType::WeaponBurstDelay); }
  int ClipCellRecoverDelay() const { return IntOf(AttributeType::WeaponClipCellRecoveryDelay); }
  // Damage over time, and throwing enemies back.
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
  bool HasAmmo() const { return UnlimitedAmmo() || Ammo > 0; }  // -1 is neither this nor empty
  bool CanShoot() const;
  bool IsCurrent() const;  // the player is holding it
  // The player has changed weapons during a blow. It lands when they take this one again.
  bool IsBlowPutOff() const;
  // Returns false if a tap in the next update would do nothing, as there is a pause between two shots.
  virtual bool IsReadyForTap() const = 0;

  // Called in every update of the player. `isActive` is true for the weapon that the player is holding. The
  // client decides when a shot is made, the server makes it.
  virtual void SharedUpdate(bool isActive, UpdateSide side) = 0;

  // Sends `ammo` to the client even if it hasn't changed here, as the client counts its shots in advance.
  void Refill(int ammo) { Ammo.Report(ammo); }
  // Prepares the weapon for a new life of its player. Called separately on client and server.
  virtual void Reset(UpdateSide side);
  void InitClip();  // creates ClipController

  bool IsPredictedHere(std::string_view property) const override;

 protected:
  BaseWeapon();

  // Call it on the client at the start of each update. If the player can't shoot, they face the direction in
  // which they walk, not the nearest enemy.
  void PrepareInput();

  // Returns true if a shot is made. The client decides this and tells the server by Input::ShootWasMade. If
  // there is a ClipController, the shot also needs a full cell.
  bool IsShotMade(UpdateSide side);

 private:
  float ValueOf(AttributeType type) const {
    return _attributes.GetCurrentValue(type, WeaponDef(), WeaponLevel);
  }
  int IntOf(AttributeType type) const { return Mathf::ToInt(ValueOf(type)); }

  mutable ItemAttributes _attributes;
};

}  // namespace kelpo
