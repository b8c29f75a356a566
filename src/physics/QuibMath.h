#pragma once

#include "foundation/Vector2Extention.h"

namespace kelpo {
namespace physics {

// The physics engine has a pi of its own, one bit above the usual one. Masses of circles depend on it.
namespace Mathf {
using namespace kelpo::Mathf;
inline constexpr float PI = 3.141593f;
}  // namespace Mathf

// The half-plane of all points p with Dot(Normal, p) <= Width.
struct Axis {
  Vector2 Normal;
  float Width = 0;

  constexpr float DistanceTo(Vector2 point) const { return Vector2::Dot(Normal, point) - Width; }
};

}  // namespace physics

// Vector maths of the physics engine. A direction is a unit vector; (1, 0) is an angle of 0.
namespace QuibMath {

using Vector2Extention::Cross;
constexpr float Square(float a) { return a * a; }
constexpr Vector2 Left(Vector2 v) { return {-v.y, v.x}; }

// Rotate v by the direction b, and back.
constexpr Vector2 Rotate(Vector2 v, Vector2 b) { return {v.x * b.x - v.y * b.y, v.y * b.x + v.x * b.y}; }
constexpr Vector2 InvRotate(Vector2 v, Vector2 b) { return {v.x * b.x + v.y * b.y, v.y * b.x - v.x * b.y}; }
inline Vector2 Polar(float radians) { return Vector2Extention::RadianToVector2(radians); }

}  // namespace QuibMath
}  // namespace kelpo
