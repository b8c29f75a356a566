#pragma once

#include "match/players/PlayerState.h"

namespace kelpo {

class Player;
class Transform;

// Lets the local player see himself go and stop when he says so, not when the next tick comes. Where the tick
// then puts him elsewhere, what he sees comes back to that while he walks, so that nobody notices.
class OwnMovement {
 public:
  OwnMovement(const Player& player, Transform& place) : _player(player), _place(place) {}

  void Update();  // once a frame

  // How he wants to go. What he sees also comes back from obstacles, which is no reason to turn round.
  Vector2 Wanted() const { return _wantedLastFrame; }

 private:
  Vector2 WantedVelocity(const PlayerState& state) const;
  void TakeTick(const PlayerState& state);

  const Player& _player;
  Transform& _place;
  int _incarnation = -1;

  // Of the last tick: which one it was, where it put him, how fast he came there, and what he wanted then.
  int _tick = 0;
  Vector2 _position, _velocity, _wanted;
  float _sinceTick = 0;
  Vector2 _wantedLastFrame;
};

}  // namespace kelpo
