#include "entities/Container.h"
#include "match/AntiCore.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibBody.h"

// The part of Player that handles weapons and perks.
namespace kelpo {

Link<BaseWeapon> Player::CurrentWeapon() const {
  if (Profile == nullptr || Profile->Input == nullptr) return nullptr;
  const int index = Profile->Input->CurrentWeapon;
  const auto& weapons = *Profile->Weapons;
  return index < 0 || index >= weapons.Count() ? nullptr : weapons[index];
}

Link<BaseWeapon> Player::GetUltimateWeapon() const {
  for (BaseWeapon* weapon : *Profile->Weapons) {
    if (weapon->WeaponDef().IsUltimate) return weapon;
  }
  return nullptr;
}

void Player::UpdateWeapons(UpdateSide side) {
  const bool isBot = Profile->IsEmbeddedBot;
  if (isBot && side == UpdateSide::Server) return;
  const BaseWeapon* const current = CurrentWeapon();
  for (BaseWeapon* weapon : *Profile->Weapons)
    weapon->SharedUpdate(weapon == current, isBot ? UpdateSide::Both : side);
}

// Aiming

bool Player::IsAimingOnTap() const {
  const BaseWeapon* weapon = CurrentWeapon();
  return weapon != nullptr && weapon->IsAimingOnTap;
}

bool Player::IsAutoAiming() const {
  if (Profile == nullptr || Profile->Input == nullptr) return false;
  return Profile->Input->TappedInLastFrame || Profile->Input->IsAutoAimHeld || IsAimingOnTap();
}

bool Player::IsManualAiming() const {
  return Profile != nullptr && Profile->Input != nullptr && Profile->Input->IsManualAiming;
}

bool Player::IsUsingWeapon() const { return IsManualAiming() || IsAutoAiming(); }

// Ignores the clip, which can differ between client and server: both must agree on how the player runs.
bool Player::IsWeaponAimed() const {
  const BaseWeapon* weapon = CurrentWeapon();
  if (IsManualAiming()) return true;
  return weapon != nullptr &&
         ((IsAutoAiming() && !weapon->IsEmpty()) || weapon->IsPerformingLongAttack || weapon->IsAimingOnTap);
}

// Perks: first the cast, then the effect

// After an interruption of the network, the player's next perk can arrive at the same time as the last one.
// So the player's own ticks tell whether that has been cast.
void Player::StartCasting(int index, Vector2 target) {
  if (CannotAct() || index >= Profile->Perks->Count()) return;  // a client could send any index
  PerkBase& perk = *(*Profile->Perks)[index];
  if (perk.IsReloading()) return;
  const int tick = Profile->Input->FrameIdx;
  if (CurrentPerkAnimationTimer->IsInProgress()) {
    if ((tick - _castSince) * World->LoopProvider.FrameDuration < CurrentPerkAnimationTimer->Duration())
      return;
    FinishCasting();
  }
  _castSince = tick;
  CurrentPerkId = std::uint8_t(index);
  // A client could also send a target that is out of reach.
  CurrentPerkTarget = ServerPosition() + Vector2::ClampMagnitude(target - ServerPosition(), perk.Distance());
  perk.Reload();
  CurrentPerkAnimationTimer->Start(std::chrono::milliseconds(perk.PerkDef().AnimationMs));
}

void Player::FinishCasting() {
  CurrentPerkAnimationTimer->Stop();
  (*Profile->Perks)[CurrentPerkId]->Apply(*this, CurrentPerkTarget);
}

// Measures the damage of the current weapon while the debug tools ask for it.
void Player::UpdateDamageMeasurement() {
  BaseWeapon* const weapon = CurrentWeapon();
  if (weapon == nullptr) return;
  weapon->DamageEmitted = nullptr;
  if (Profile->Input->IsGdInfoEnabled)
    weapon->DamageEmitted = [this](float damage) { _damageEmitted.RecordDamage(damage); };
}

}  // namespace kelpo
