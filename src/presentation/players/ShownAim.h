#pragma once

#include "foundation/Vector2.h"

namespace kelpo {

class Player;

// Where a player is seen to aim.
//
// In the match, players aim where they walk between two shots, if they click again and again, or if the
// automatic aim waits until the clip fills. The figure would turn to and fro. So it keeps the aim of a shot
// until the next one or, if the player no longer uses the weapon, for a moment. A blow with the bat or the
// hammer is shown where it goes, also if the player aims elsewhere meanwhile.
class ShownAim {
 public:
  explicit ShownAim(const Player& player) : _player(player) {}

  // Call it once per frame. `isShotReported`: the player's WeaponUsed was called since the last frame.
  void Update(bool isShotReported, float seconds);

  bool IsUsed() const { return _isUsed; }             // in this frame
  bool IsActive() const { return _sinceUse < 0.4f; }  // otherwise, the player faces their way
  Vector2 Direction() const { return _direction; }
  // Where their ray or bubbles point. Other players aim anew only in each tick, but are seen to move on: if
  // their ray didn't turn gradually, its end would jump.
  Vector2 RayDirection() const { return _rayDirection; }

 private:
  void TurnRay(float seconds);  // infinite: at once

  const Player& _player;
  Vector2 _direction, _rayDirection;
  bool _isUsed = false;
  float _sinceUse = 1;  // seconds since then, or since a shot was seen
};

}  // namespace kelpo
