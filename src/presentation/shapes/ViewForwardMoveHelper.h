#pragma once

#include "foundation/Vector3.h"
#include "match/Actor.h"

namespace kelpo {

class Transform;

// Lets what is seen of an actor glide, while the actor itself jumps from tick to tick. It heads for where he
// will be a tick later, and jumps where he did: when he died, came back, or is too far away.
class ViewForwardMoveHelper {
 public:
  explicit ViewForwardMoveHelper(Transform& place);

  void SetStart(Vector2 position);

  // Once a frame, with what is to be shown of him.
  void Update(const Actor& actor, Vector2 position, Vector2 velocity);

 private:
  void Jump(Vector2 position);
  void Glide(const Vector3& target, float velocity);

  Transform& _place;
  const float _tick;  // in seconds
  float _speed = 0;
  float _topSpeed = 0;
  Vector3 _goal;  // follows the target, softly
  int _incarnation = 0;
};

}  // namespace kelpo
