#include "foundation/Vector2.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/Equality.h"
#include "foundation/Vector2Extention.h"

namespace kelpo {

float& Vector2::operator[](int index) {
  if (index == 0) return x;
  if (index == 1) return y;
  throw std::out_of_range("Invalid  Vector2 index!");
}

float Vector2::operator[](int index) const { return const_cast<Vector2&>(*this)[index]; }

bool Vector2::Equals(Vector2 other) const { return ExactEqual(x, other.x) && ExactEqual(y, other.y); }

std::string Vector2::ToString() const { return fmt::format("({}, {})", x, y); }

float Vector2::Angle(Vector2 from, Vector2 to) {
  float dot = Dot(from.Normalized(), to.Normalized());
  if (dot > 1) dot = 1;
  if (dot < -1) dot = -1;
  return Mathf::Acos(dot) * Mathf::Rad2Deg;
}

float Vector2::SignedAngle(Vector2 from, Vector2 to) {
  const Vector2 a = from.Normalized();
  const Vector2 b = to.Normalized();
  const float angle = Angle(from, to);
  return a.x * b.y - a.y * b.x < 0 ? -angle : angle;
}

Vector2 Vector2::Rotate(Vector2 a, float degrees) { return Vector2Extention::Rotate(a, degrees); }

Vector2 Vector2::Reflect(Vector2 direction, Vector2 normal) {
  return direction + normal * (-2 * Dot(direction, normal));
}

Vector2 Vector2::ClampMagnitude(Vector2 a, float maxLength) {
  return a.SqrMagnitude() > maxLength * maxLength ? a.Normalized() * maxLength : a;
}

Vector2 Vector2::MoveTowards(Vector2 current, Vector2 target, float maxDistanceDelta) {
  const Vector2 way = target - current;
  const float distance = way.Magnitude();
  if (distance == 0 || maxDistanceDelta >= distance) return target;
  return current + way / distance * maxDistanceDelta;
}

Vector2 Vector2::SmoothDamp(Vector2 current, Vector2 target, Vector2& currentVelocity, float smoothTime,
                            float maxSpeed, float deltaTime) {
  smoothTime = Mathf::Max(0.0001f, smoothTime);
  const float omega = 2 / smoothTime;
  const float k = omega * deltaTime;
  const float decay = 1 / (1 + k + 0.48f * k * k + 0.235f * k * k * k);

  const Vector2 change = ClampMagnitude(current - target, maxSpeed * smoothTime);
  const Vector2 temp = (currentVelocity + omega * change) * deltaTime;
  currentVelocity = (currentVelocity - omega * temp) * decay;

  const Vector2 output = (current - change) + (change + temp) * decay;
  if (Dot(target - current, output - target) <= 0) return output;
  currentVelocity = Zero;  // it would overshoot
  return target;
}

}  // namespace kelpo
