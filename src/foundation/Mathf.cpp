#include "foundation/Mathf.h"

#include "foundation/Rnd.h"
#include "foundation/Vector2.h"

namespace kelpo {

float Mathf::SmoothDamp(float current, float target, float& currentVelocity, float smoothTime, float maxSpeed,
                        float deltaTime) {
  Vector2 velocity{currentVelocity, 0};
  current = Vector2::SmoothDamp({current, 0}, {target, 0}, velocity, smoothTime, maxSpeed, deltaTime).x;
  currentVelocity = velocity.x;
  return current;
}

std::int64_t Mathf::RandomToLong(Rnd& rnd) {
  std::int64_t number = 0;
  for (int draw = 0; draw < 3; ++draw)
    number = number << 21 | rnd.NextRaw() >> 10;  // the upper 21 bits of each
  return number;
}

}  // namespace kelpo
