#pragma once

#include "entities/Interfaces.h"
#include "foundation/Vector2.h"
#include "match/NamedTimers.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/ShotEffectAspect.h"

namespace kelpo {

class Enemy;

// Decides when a shot is made. Its heirs say what a shot does; only the server shoots.
class Weapon : public BaseWeapon, public IManagedLifetime, public IClientManagedLifetime {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<class ShotEffectAspect*> ShotEffectAspect{this, "ShotEffectAspect"};

  void SharedUpdate(bool isActive, bool runClientLogic, bool runServerLogic) override;

  float DamageMultiplier() const override;

  void OnStart() override {}
  void OnFinish() override {}
  void OnStartClient() override;
  void OnFinishClient() override {}

 protected:
  Weapon() = default;

  virtual void PerformShoot() = 0;

  // Where the player is, and where he aimed when he shot. He himself turns there only in his next step.
  Vector2 Position() const;
  Vector2 Direction() const { return _direction; }

  void Hit(Enemy& enemy, float damage, bool deferredDie = false);

  int BurstCounter() const { return _burstCounter; }

 private:
  void StartCooldown(int ms) { CooldownDelay->Start(std::chrono::milliseconds(ms)); }
  void StartAimDelay();
  bool BurstIsFinished() const { return _burstCounter < 0 || BurstDelay() == 0; }
  void SetBurst(int counter);
  void StartShot(bool runServerLogic);
  void Shoot();

  int _shotCounter = 0;
  bool _wasManualAiming = false;  // since the last burst
  int _burstCounter = -1;         // of the next shot; -1: from rest
  int _shotsInBurst = 0;
  Vector2 _direction;
};

}  // namespace kelpo
