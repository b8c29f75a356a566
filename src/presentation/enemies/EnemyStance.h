#pragma once

#include <cstdint>
#include <optional>

#include "foundation/Vector2.h"

namespace kelpo {

class EnemyView;
class Transform;

// Where an enemy is drawn, and which way it faces. Each life needs a new one.
//
// In the match, enemies can stand inside each other and inside their victim. So each is drawn a little to one
// side, and beside a victim that is close: otherwise the player would be hidden, and nobody could see how
// many enemies there are. From farther away the shift stays small, so that players aim at the right place.
class EnemyStance {
 public:
  // `number` differs between enemies. It decides on which side of a victim this one is drawn.
  EnemyStance(const EnemyView& view, Transform& body, std::uint64_t number)
      : _view(view), _body(body), _number(number) {}

  // Call it once per frame, after the view has moved. Returns the speed at which the enemy is seen to move.
  float Update(bool isStriking);

 private:
  Vector2 SeenVelocity() const;
  void StepAside(bool isStriking);
  Vector2 WayToVictim() const;
  Vector2 Leap(Vector2 way) const;
  Vector2 Beside(Vector2 way, float distance) const;
  void Face(Vector2 velocity, float speed, bool isStriking);

  const EnemyView& _view;
  Transform& _body;
  const std::uint64_t _number;
  std::optional<Vector2> _lastPlace;  // where the enemy was seen in the last frame, if there was one
  float _side = 0;                    // where it wants to face: -1 is left, 1 right
};

}  // namespace kelpo
