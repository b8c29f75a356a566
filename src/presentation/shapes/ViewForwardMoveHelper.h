#pragma once

#include "foundation/Vector3.h"
#include "match/Actor.h"

namespace kelpo {

class Transform;

// Moves a view smoothly, while its actor moves once per tick. The view heads for the place where the actor
// will be a tick later. It jumps if the actor has died, has respawned, or is too far away.
class ViewForwardMoveHelper {
 public:
  explicit ViewForwardMoveHelper(Transform& place);

  void SetStart(Vector2 position);

  // Call it once per frame, with the actor's position and velocity to show.
  void Update(const Actor& actor, Vector2 position, Vector2 velocity);

 private:
  void Jump(Vector2 position);
  void Glide(const Vector3& target, float velocity);

  Transform& _place;
  const float _tick;  // in seconds
  float _speed = 0;
  float _topSpeed = 0;
  Vector3 _goal;  // follows the target smoothly
  int _incarnation = 0;
};

}  // namespace kelpo
