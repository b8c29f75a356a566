#pragma once

#include "foundation/Vector2.h"

namespace kelpo {

// More operations on a Vector2: signed angles, rotations and rounding. Angles are in radians,
// counter-clockwise, unless the name says degrees.
namespace Vector2Extention {

constexpr float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }
constexpr Vector2 Cross(float s, Vector2 a) { return {-s * a.y, s * a.x}; }
constexpr Vector2 Cross(Vector2 a, float s) { return {s * a.y, -s * a.x}; }

// Unlike Vector2::Normalized, doesn't return zero for vectors that are shorter than Vector2::kEpsilon.
Vector2 Normalize(Vector2 v);
Vector2 Projection(Vector2 a, Vector2 b);  // of a onto b; a itself if b is zero

Vector2 RotateInRadians(Vector2 v, float radians);
Vector2 Rotate(Vector2 v, float degrees);

inline float AngleInRadians(Vector2 v) { return Mathf::Atan2(v.y, v.x); }
inline float AngleInDegrees(Vector2 v) { return AngleInRadians(v) * Mathf::Rad2Deg; }
inline Vector2 RadianToVector2(float radian) { return {Mathf::Cos(radian), Mathf::Sin(radian)}; }
inline Vector2 DegreeToVector2(float degree) { return RadianToVector2(degree * Mathf::Deg2Rad); }

// The signed angle from a to b.
inline float Angle(Vector2 a, Vector2 b) { return Mathf::Atan2(Cross(a, b), Vector2::Dot(a, b)); }
inline float AngleInDegrees(Vector2 a, Vector2 b) { return Angle(a, b) * Mathf::Rad2Deg; }

}  // namespace Vector2Extention

namespace ExtensionVector2 {

// Rounds to 0 to 15 decimal places, exact halves to the even neighbour.
Vector2 Round(Vector2 v, int digits);

}  // namespace ExtensionVector2
}  // namespace kelpo
