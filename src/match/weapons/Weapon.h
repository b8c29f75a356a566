#pragma once

#include "entities/Interfaces.h"
#include "foundation/Vector2.h"
#include "match/NamedTimers.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/ShotEffectAspect.h"

namespace kelpo {

class Enemy;

// Base of all weapons except PDWeapon. It decides when a shot is made. Subclasses implement what a shot does,
// which happens only on the server.
class Weapon : public BaseWeapon, public IManagedLifetime, public IClientManagedLifetime {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};  // unused, but part of the protocol
  Property<class ShotEffectAspect*> ShotEffectAspect{this, "ShotEffectAspect"};

  bool IsReadyForTap() const override { return _cooldown <= 1 && CanShoot(); }
  void SharedUpdate(bool isActive, UpdateSide side) override;
  void Reset(UpdateSide side) override;

  float DamageMultiplier() const override;
  // The aim at the time of the last shot. The player turns there in the next update. While a blow is put off,
  // it follows the player's aim. Only the server and the player's own client know it.
  Vector2 Direction() const { return _direction; }

  void OnStart() override {}
  void OnFinish() override {}
  void OnStartClient() override;
  void OnFinishClient() override {}

 protected:
  Weapon() = default;

  virtual void PerformShoot() = 0;

  Vector2 Position() const;  // the player's

  void Hit(Enemy& enemy, float damage, bool deferredDie = false);

  int BurstCounter() const { return _burstCounter; }

 private:
  void StartCooldown(int ms);
  void StartAimDelay();
  bool BurstIsFinished() const { return _burstCounter < 0 || BurstDelay() == 0; }
  void SetBurst(int counter);
  void StartShot(UpdateSide side);
  void Shoot();

  int _shotCounter = 0;
  // The number of updates until the next shot is possible, and until a delayed one is made. Timers can't
  // decide this: a client's messages arrive unevenly, so by the server's clock, shots that the client has
  // made would often seem to come too early.
  int _cooldown = 0;
  int _untilDelayedShot = 0;
  bool _wasManualAiming = false;  // reset when the player stops using the weapon
  int _burstCounter = -1;         // number of the next shot; starts at 0 after an aim delay, otherwise at -1
  int _shotsInBurst = 0;
  Vector2 _direction;
};

}  // namespace kelpo
