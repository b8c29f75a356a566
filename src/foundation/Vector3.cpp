#include "foundation/Vector3.h"

#include <fmt/format.h>

#include <stdexcept>

#include "foundation/Equality.h"

namespace kelpo {

float& Vector3::operator[](int index) {
  if (index == 0) return x;
  if (index == 1) return y;
  if (index == 2) return z;
  throw std::out_of_range("Invalid Vector3 index!");
}

float Vector3::operator[](int index) const { return const_cast<Vector3&>(*this)[index]; }

Vector3 Vector3::Normalized() const {
  const float magnitude = Magnitude();
  return magnitude > kEpsilon ? *this / magnitude : Zero;
}

bool Vector3::Equals(const Vector3& other) const {
  return ExactEqual(x, other.x) && ExactEqual(y, other.y) && ExactEqual(z, other.z);
}

std::string Vector3::ToString() const { return fmt::format("({}, {}, {})", x, y, z); }

Vector3 Vector3::Min(const Vector3& a, const Vector3& b) {
  return {Mathf::Min(a.x, b.x), Mathf::Min(a.y, b.y), Mathf::Min(a.z, b.z)};
}

Vector3 Vector3::Max(const Vector3& a, const Vector3& b) {
  return {Mathf::Max(a.x, b.x), Mathf::Max(a.y, b.y), Mathf::Max(a.z, b.z)};
}

Vector3 Vector3::MoveTowards(const Vector3& current, const Vector3& target, float maxDistanceDelta) {
  const Vector3 way = target - current;
  const float distance = way.Magnitude();
  if (distance == 0 || maxDistanceDelta >= distance) return target;
  return current + way / distance * maxDistanceDelta;
}

Vector3 Vector3::ClampMagnitude(const Vector3& a, float maxLength) {
  return a.SqrMagnitude() > maxLength * maxLength ? a.Normalized() * maxLength : a;
}

Vector3 Vector3::Reflect(const Vector3& direction, const Vector3& normal) {
  return direction + normal * (-2 * Dot(direction, normal));
}

Vector3 Vector3::Project(const Vector3& a, const Vector3& onNormal) {
  const float squared = Dot(onNormal, onNormal);
  return squared < kEpsilon ? Zero : onNormal * (Dot(a, onNormal) / squared);
}

Vector3 Vector3::ProjectOnPlane(const Vector3& a, const Vector3& planeNormal) {
  return a - Project(a, planeNormal);
}

float Vector3::Angle(const Vector3& from, const Vector3& to) {
  float dot = Dot(from.Normalized(), to.Normalized());
  if (dot > 1) dot = 1;
  if (dot < -1) dot = -1;
  return Mathf::Acos(dot) * Mathf::Rad2Deg;
}

float Vector3::SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis) {
  return Angle(from, to) * Mathf::Sign(Dot(axis, Cross(from, to)));
}

}  // namespace kelpo
