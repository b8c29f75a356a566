#include "foundation/Mathf.h"

#include "foundation/Vector2.h"

namespace kelpo {

float Mathf::SmoothDamp(float current, float target, float& currentVelocity, float smoothTime, float maxSpeed,
                        float deltaTime) {
  Vector2 velocity{currentVelocity, 0};
  current = Vector2::SmoothDamp({current, 0}, {target, 0}, velocity, smoothTime, maxSpeed, deltaTime).x;
  currentVelocity = velocity.x;
  return current;
}

}  // namespace kelpo
