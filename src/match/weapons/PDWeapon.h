#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "entities/Signal.h"
#include "foundation/Vector2.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/PredictedAmmo.h"

namespace kelpo {

// The ordinary gun. PD stands for "prediction-dependent": the player's client shoots at once, and the server
// repeats it. Both count time in frames, so that they create the same bullets.
class PDWeapon final : public BaseWeapon, public IManagedLifetime, public IClientManagedLifetime {
 public:
  Signal<PDBullet*> ServerOnCreateBullet{this, "ServerOnCreateBullet", 1043};

  std::function<void(PDBullet& bullet)> OnCreateBullet;  // may be empty; not called for reused bullets

  // True while this weapon calls the player's WeaponUsed, which is also called for other weapons.
  bool IsReportingShot() const { return _isReportingShot; }

  bool IsReadyForTap() const override;
  void SharedUpdate(bool isActive, UpdateSide side) override;
  void Reset(UpdateSide side) override;

  void OnStart() override { Init(); }
  void OnFinish() override;
  void OnStartClient() override;
  void OnFinishClient() override { OnFinish(); }

 private:
  void Init();
  bool IsPausing() const { return _sinceDecision < (IsAimDelayInProgress ? _aimDelay : _shootDelay); }
  void StartAimDelay(UpdateSide side);
  void DecideShot(UpdateSide side);
  void PushBullets(UpdateSide side);
  PDBullet& CreateBullet();
  void Emit(PDBullet& bullet, int numberInBurst);
  float NextRnd();
  void RecycleBullets();

  // Times, in frames.
  int _aimDelay = 0;
  int _shootDelay = 0;
  int _burstDelay = 0;
  int _sinceDecision = 0;  // since the last shot was decided, or the aim delay started
  int _untilBullet = 0;    // until the next bullet of the burst leaves; 0 or less: now

  int _shotsToFire = 0;
  bool _aimDelayStarted = false;  // reset when the player stops using the weapon
  bool _isReportingShot = false;
  std::size_t _scatterIndex = 0;
  Vector2 _shootingDirection;

  PredictedAmmo _ammo{*this};
  std::vector<PDBullet*> _flying;
  std::vector<PDBullet*> _waiting;  // free for reuse
};

}  // namespace kelpo
