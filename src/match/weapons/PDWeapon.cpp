#include "match/weapons/PDWeapon.h"

#include "definitions/Configuration.h"
#include "entities/Container.h"
#include "foundation/Vector2Extention.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/PDBullet.h"
#include "match/weapons/WeaponClipController.h"

namespace kelpo {
namespace {

// Replaces a random generator, because client and server must scatter the bullets equally. In hundredths.
constexpr int Scatter[] = {22, 16, 84, 47, 79, 2,  15, 40, 72, 97, 6,  80, 1,  68, 81,
                           27, 11, 29, 13, 60, 71, 71, 57, 1,  60, 46, 77, 51, 62};

int InFrames(int ms) { return ms / GlobalConfiguration::Shared().FpsDelta(); }
auto Frames(int count) { return std::chrono::milliseconds(count * GlobalConfiguration::Shared().FpsDelta()); }

}  // namespace

void PDWeapon::Init() {
  _aimDelay = InFrames(AimDelay());
  _shootDelay = InFrames(ShootDelay());
  _burstDelay = InFrames(BurstDelay());
}

void PDWeapon::OnStartClient() {
  if (!Profile->IsCurrent()) return;  // the server sends the bullets of other players
  Init();
  InitClip();
}

void PDWeapon::OnFinish() {
  for (PDBullet* bullet : std::exchange(_flying, {})) Destroy(bullet);
  for (PDBullet* bullet : std::exchange(_waiting, {})) Destroy(bullet);
}

bool PDWeapon::IsReadyForTap() const {
  const bool aimsFirst = WeaponDef().HasDelayForAutoAim;  // it can begin to do so during the pause
  return aimsFirst ? !IsAimingOnTap : !IsPausing() && CanShoot();
}

void PDWeapon::SharedUpdate(bool isActive, UpdateSide side) {
  if (ClipController != nullptr) ClipController->Update();
  if (isActive && IncludesClient(side)) PrepareInput();
  for (PDBullet* bullet : _flying) {
    if (!bullet->IsDead) bullet->Fly();
  }
  _ammo.Update(side);

  const bool isInHand = isActive && !Player->CannotAct();
  if (isInHand && Player->IsUsingWeapon()) {
    StartAimDelay(side);
    DecideShot(side);
  } else {
    if (IncludesClient(side)) CooldownDelay->Stop();
    _aimDelayStarted = false;
    _scatterIndex = 0;
  }
  if (!isInHand) IsAimingOnTap = false;

  ++_sinceDecision;
  if (_shotsToFire > 0 && _untilBullet <= 0 && !Player->IsDead) {
    PushBullets(side);
    _untilBullet = _burstDelay;
    if (--_shotsToFire == 0) IsPerformingLongAttack.SetLocally(false);
  }
  --_untilBullet;
  if (IncludesServer(side)) _ammo.CorrectClient();
  RecycleBullets();
}

void PDWeapon::Reset(UpdateSide side) {
  BaseWeapon::Reset(side);
  _aimDelayStarted = false;
  _scatterIndex = 0;
  _shotsToFire = 0;
  IsPerformingLongAttack.SetLocally(false);
  _ammo.Reset(side);
}

void PDWeapon::StartAimDelay(UpdateSide side) {
  const Input& input = *Profile->Input;
  const bool isDelayed = WeaponDef().HasDelayForAutoAim;
  const bool isHeld = input.IsManualAiming || (input.IsAutoAimHeld && isDelayed);
  const bool isTapped = input.TappedInLastFrame && isDelayed;
  if (IsAimingOnTap || !((isHeld && !_aimDelayStarted) || isTapped)) return;
  if (isHeld && !_aimDelayStarted) {
    _aimDelayStarted = true;
  } else {
    IsAimingOnTap = true;
  }
  if (_aimDelay == 0) return;
  _sinceDecision = 0;
  IsAimDelayInProgress = true;
  if (IncludesClient(side)) CooldownDelay->Start(Frames(_aimDelay));
}

void PDWeapon::DecideShot(UpdateSide side) {
  if (IsPausing() || !IsShotMade(side)) return;

  IsAimDelayInProgress = false;
  IsAimingOnTap = false;
  IsPerformingLongAttack.SetLocally(true);  // until the last bullet of the burst has left
  if (IncludesClient(side)) CooldownDelay->Start(Frames(_shootDelay));
  _shootingDirection = Player->InputDirection();
  _shotsToFire = _burstDelay >= 1 ? BurstCount() : 1;
  _sinceDecision = _untilBullet = 0;
}

// Fires the whole burst or, if its bullets leave one after the other, the next bullet. In the latter case,
// all bullets have the number 0 in the burst.
void PDWeapon::PushBullets(UpdateSide side) {
  const int count = BurstDelay() == 0 ? BurstCount() : 1;
  for (int i = 0; i < count; ++i) {
    if (!HasAmmo()) return;
    const bool isNew = _waiting.empty();
    PDBullet& bullet = isNew ? CreateBullet() : *_waiting.back();
    if (!isNew) _waiting.pop_back();
    Emit(bullet, i);
    _flying.push_back(&bullet);
    _ammo.UseRound(side);
    if (!isNew) continue;
    if (OnCreateBullet) OnCreateBullet(bullet);
    if (IncludesServer(side)) ServerOnCreateBullet.Call(&bullet);
  }
  _isReportingShot = true;
  Player->WeaponUsed.Call({side == UpdateSide::Client, Player->NetPlayerOwner()});
  _isReportingShot = false;
}

PDBullet& PDWeapon::CreateBullet() {
  return Create<PDBullet>([this](PDBullet& bullet) {
    bullet.OwnerProfile = Profile;
    bullet.Weapon = this;
  });
}

void PDWeapon::Emit(PDBullet& bullet, int numberInBurst) {
  const float fan = ShootScatter();
  float angle = 0;
  if (BurstCount() >= 2) {
    const float start = WeaponDef().ScatterRnd ? NextRnd() : 1;
    angle = start * (fan * -0.5f) + fan * float(numberInBurst) / float(BurstCount() - 1);
  } else if (BurstCount() == 1) {
    angle = fan * (NextRnd() - 0.5f);
  }
  const Vector2 direction = Mathf::Approximately(angle, 0)
                                ? _shootingDirection
                                : Vector2Extention::Rotate(_shootingDirection, angle);
  const float shiftRange = WeaponDef().StartPositionShiftRange;
  const float shift = shiftRange > 0 ? shiftRange * (NextRnd() - 0.5f) : 0;
  bullet.Launch(Player->CurrentStateToView()->Position, direction, shift);
  if (DamageEmitted) DamageEmitted(Damage());
}

float PDWeapon::NextRnd() {
  if (_scatterIndex >= std::size(Scatter)) _scatterIndex = 0;
  return float(Scatter[_scatterIndex++]) / 100;
}

// Makes the bullets that have ended free for reuse.
void PDWeapon::RecycleBullets() {
  const auto ended = std::ranges::stable_partition(_flying, [](const PDBullet* it) { return !it->IsDead; });
  for (PDBullet* bullet : ended) {
    bullet->MoveOutOfArena();
    _waiting.push_back(bullet);
  }
  _flying.erase(ended.begin(), ended.end());
}

}  // namespace kelpo
