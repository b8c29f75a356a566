#include "presentation/players/ShownAim.h"

#include "foundation/Vector2Extention.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/Weapon.h"

namespace kelpo {
namespace {

// Returns the bat or the hammer from the start of a blow until the next one is possible; otherwise null.
const Weapon* StrikingWeapon(const BaseWeapon* current) {
  const auto* weapon = dynamic_cast<const Weapon*>(current);
  if (weapon == nullptr || weapon->WeaponDef().DelayBeforeShoot < 1) return nullptr;
  return weapon->IsPerformingLongAttack || weapon->CooldownDelay->IsInProgress() ? weapon : nullptr;
}

}  // namespace

// The local player's controls count at once, but a click or the automatic aim finds its target in the next
// tick. Their shots are reported late, and those of others may be reported when they no longer aim.
void ShownAim::Update(bool isShotReported, float seconds) {
  const PlayerState& state = *_player.CurrentStateToView();
  const Input& input = *_player.Profile->Input;
  const BaseWeapon* weapon = _player.CurrentWeapon();
  const bool isOwn = _player.Profile->IsCurrent();
  const bool isFree =
      isOwn && _player.IsManualAiming() && weapon != nullptr && !weapon->IsPerformingLongAttack;
  const bool wasUsed = _isUsed;
  // The state is that of the last tick, in which the player may have held their other weapon.
  const bool wasAimed = state.IsWeaponAimed && state.Weapon == weapon;
  _isUsed = isFree || (isOwn ? wasAimed : _player.IsWeaponAimed());
  _sinceUse = _isUsed || isShotReported ? 0 : _sinceUse + seconds;

  const bool hasShot = isOwn ? input.ShootWasMade() : isShotReported;
  const bool hasClip = weapon != nullptr && weapon->ClipCells() > 0;
  const bool isBetweenShots = !hasShot && (_isUsed ? hasClip && _player.IsAutoAiming() : IsActive());
  if (const Weapon* striking = StrikingWeapon(weapon)) {
    // The player's state may turn there only when the blow is over.
    if (isOwn) {
      _direction = striking->Direction();
    } else if (isShotReported) {
      _direction = _player.InputDirection();
    }
  } else if (isFree) {
    _direction = input.DirectionAxis;
  } else if (!isBetweenShots) {
    _direction = state.InputDirectionAxisIfUsingWeapon;
  }
  TurnRay(isOwn || !wasUsed ? Mathf::Infinity : seconds);
}

void ShownAim::TurnRay(float seconds) {
  constexpr float Turn = 0.05f;  // seconds
  const float lag = Vector2Extention::AngleInDegrees(_direction, _rayDirection);
  const float share = Mathf::Max(1 - seconds / Turn, 0.0f);
  _rayDirection = Vector2Extention::Rotate(_direction.Normalized(), lag * share);
}

}  // namespace kelpo
