#pragma once

#include "match/players/PlayerState.h"

namespace kelpo {

class Player;
class Transform;

// Moves the view of the local player at once when they use the controls, without waiting for the next tick
// (client-side prediction). If a tick then gives another position, the view approaches it gradually, so that
// nobody notices.
class OwnMovement {
 public:
  OwnMovement(const Player& player, Transform& place) : _player(player), _place(place) {}

  void Update();  // once a frame

  // The direction in which the player steers. The figure faces it, not the way it is shown to move: that
  // includes corrections at obstacles.
  Vector2 Wanted() const { return _wantedLastFrame; }

  // The player's position a tick ago. A shot is computed from there.
  Vector2 LastPosition() const;

 private:
  Vector2 WantedVelocity(const PlayerState& state) const;
  void ApplyTick(const PlayerState& state);

  const Player& _player;
  Transform& _place;
  int _incarnation = -1;

  // The last tick: its number, the player's position and velocity, and the velocity that the player wanted.
  int _tick = 0;
  Vector2 _position, _velocity, _wanted;
  float _sinceTick = 0;
  Vector2 _wantedLastFrame;
};

}  // namespace kelpo
