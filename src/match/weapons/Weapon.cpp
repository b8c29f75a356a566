#include "match/weapons/Weapon.h"

#include <algorithm>

#include "definitions/Configuration.h"
#include "match/enemies/Enemy.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/WeaponClipController.h"

namespace kelpo {

void Weapon::SharedUpdate(bool isActive, UpdateSide side) {
  if (ClipController != nullptr) ClipController->Update();
  if (_cooldown > 0) --_cooldown;
  if (_untilDelayedShot > 0) --_untilDelayedShot;
  if (Player == nullptr) return;
  if (!isActive) {
    // The player has put the blow off. It will go where they face when they take this weapon again.
    if (IsPerformingLongAttack) _direction = Player->InputDirection();
    return;
  }

  if (IncludesClient(side)) PrepareInput();
  const class Player& player = *Player;
  if (player.CannotAct()) {
    CooldownDelay->Stop();
    _cooldown = 0;
    return;
  }
  if (IsPerformingLongAttack && _untilDelayedShot == 0) {
    if (IncludesServer(side)) Shoot();
    IsPerformingLongAttack = false;
  }

  if (player.IsManualAiming() && !_wasManualAiming) StartAimDelay();
  if (IsEmpty() || (!player.IsUsingWeapon() && BurstIsFinished())) {
    SetBurst(-1);
    _wasManualAiming = false;
    return;
  }
  if (_cooldown > 0 || !HasAmmo()) return;

  if (!IsShotMade(side)) return;
  StartCooldown(BurstIsFinished() ? ShootDelay() : BurstDelay());
  _direction = player.InputDirection();
  StartShot(side);
  IsAimDelayInProgress = false;
}

// Ends the blow or burst that was under way when the player died.
void Weapon::Reset(UpdateSide side) {
  BaseWeapon::Reset(side);
  IsPerformingLongAttack = false;
  SetBurst(-1);
}

float Weapon::DamageMultiplier() const {
  const IncreasedDamageShotEffect& effect = *ShotEffectAspect->IncreasedDamage;
  return effect.IsActive ? effect.DamageMultiplier() : 1;
}

void Weapon::OnStartClient() {
  if (Profile->IsCurrent()) InitClip();
}

Vector2 Weapon::Position() const { return Player->ServerPosition(); }

void Weapon::Hit(Enemy& enemy, float damage, bool deferredDie) {
  enemy.HitBy(Profile, damage, deferredDie);
  enemy.HurtVisual(0, true);
}

void Weapon::StartCooldown(int ms) {
  CooldownDelay->Start(std::chrono::milliseconds(ms));
  _cooldown = Mathf::CeilToInt(float(ms) / float(GlobalConfiguration::Shared().FpsDelta()));
}

void Weapon::StartAimDelay() {
  _wasManualAiming = true;
  if (AimDelay() < 1) return;
  SetBurst(0);
  IsAimDelayInProgress = true;
  StartCooldown(AimDelay());
}

void Weapon::SetBurst(int counter) {
  _burstCounter = counter;
  _shotsInBurst = 0;
}

void Weapon::StartShot(UpdateSide side) {
  if (WeaponDef().DelayBeforeShoot >= 1) {  // until then the player can't turn, on client and server
    // The shot is made in the first update after the delay, not in the one at its end.
    _untilDelayedShot = WeaponDef().DelayBeforeShoot / GlobalConfiguration::Shared().FpsDelta() + 1;
    // The next blow would replace this one, and while the player holds the button, none would ever land.
    _cooldown = std::max(_cooldown, _untilDelayedShot);
    IsPerformingLongAttack = true;
  } else if (IncludesServer(side)) {
    Shoot();
  }
  ++_burstCounter;
  if (++_shotsInBurst >= BurstCount()) SetBurst(-1);
  if (IncludesServer(side)) Player->WeaponUsed.Call({true, Player->NetPlayerOwner()});
}

void Weapon::Shoot() {
  ShotEffectAspect->UpdateActiveEffects(_shotCounter);
  PerformShoot();
  if (!UnlimitedAmmo() && !ShotEffectAspect->SaveAmmo->IsActive) Ammo -= 1;
  ++_shotCounter;
}

}  // namespace kelpo
