#pragma once

#include "foundation/Vector2.h"

namespace kelpo {

class QuibBody;
class QuibShape;

// A ray of limited length.
struct QuibRayCast {
  Vector2 Origin;
  Vector2 Direction;     // a unit vector
  Vector2 InvDirection;  // infinite where the direction is 0
  float Distance = 0;

  QuibRayCast(Vector2 origin, Vector2 destination)
      : QuibRayCast(origin, (destination - origin).Normalized(), Vector2::Distance(destination, origin)) {}
  QuibRayCast(Vector2 origin, Vector2 direction, float distance)
      : Origin(origin),
        Direction(direction + Vector2::Zero),  // turns -0, whose inverse points the wrong way, into 0
        InvDirection{1 / Direction.x, 1 / Direction.y},
        Distance(distance) {}

  bool SignX() const { return Direction.x < 0; }
  bool SignY() const { return Direction.y < 0; }
};

// The nearest hit so far.
struct QuibRayResult {
  const QuibShape* Shape = nullptr;  // null: no hit
  float Distance = 0;
  Vector2 Normal;

  bool IsValid() const { return Shape != nullptr; }
  bool IsContained() const { return IsValid() && Distance == 0; }  // the ray starts inside
  QuibBody* Body() const;
  Vector2 ComputePoint(const QuibRayCast& ray) const { return ray.Origin + ray.Direction * Distance; }

  void Reset() { Shape = nullptr; }
  void SetContained(const QuibShape& shape) { *this = {&shape, 0, Vector2::Zero}; }
  void Set(const QuibShape& shape, float distance, Vector2 normal) {
    if (!IsValid() || distance < Distance) *this = {&shape, distance, normal};
  }
};

}  // namespace kelpo
