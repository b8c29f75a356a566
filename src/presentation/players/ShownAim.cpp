#include "presentation/players/ShownAim.h"

#include "foundation/Vector2Extention.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {

// The local player's controls count at once, but a click or the automatic aim finds its target in the next
// tick. Their shots are reported late, and those of others may be reported when they no longer aim. A blow
// goes where it was aimed at its start, but the player's state may not turn there until it is over.
void ShownAim::Update(bool isShotReported, float seconds) {
  const PlayerState& state = *_player.CurrentStateToView();
  const Input& input = *_player.Profile->Input;
  const BaseWeapon* weapon = _player.CurrentWeapon();
  const bool isOwn = _player.Profile->IsCurrent();
  const bool wasStriking = _isStriking;
  _isStriking = weapon != nullptr && weapon->IsPerformingLongAttack;
  const bool isFree = isOwn && _player.IsManualAiming() && weapon != nullptr && !_isStriking;
  const bool wasUsed = _isUsed;
  _isUsed = isFree || (isOwn ? state.IsWeaponAimed : _player.IsWeaponAimed());
  _sinceUse = _isUsed || isShotReported ? 0 : _sinceUse + seconds;

  const bool hasShot = isOwn ? input.ShootWasMade() : isShotReported;
  const bool hasClip = weapon != nullptr && weapon->ClipCells() > 0;
  const bool isBetweenShots = !hasShot && (_isUsed ? hasClip && _player.IsAutoAiming() : IsActive());
  if (isFree || (_isStriking && !wasStriking)) {
    // It's zero if the player has just let go.
    if (const Vector2 aim = input.DirectionAxis; aim != Vector2::Zero) _direction = aim;
  } else if (!_isStriking && !isBetweenShots) {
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
