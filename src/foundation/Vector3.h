#pragma once

#include <string>

#include "foundation/Vector2.h"

namespace kelpo {

// A point or a direction in space. A Vector2 is one whose z is 0.
struct Vector3 {
  float x = 0;
  float y = 0;
  float z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float newX, float newY, float newZ = 0) : x(newX), y(newY), z(newZ) {}
  constexpr Vector3(Vector2 v) : x(v.x), y(v.y) {}  // NOLINT: every flat point is a point
  constexpr explicit operator Vector2() const { return {x, y}; }

  static constexpr float kEpsilon = 1e-05f;
  static const Vector3 Zero, One, Up, Down, Left, Right, Forward, Back, PositiveInfinity, NegativeInfinity;

  float& operator[](int index);
  float operator[](int index) const;

  constexpr float SqrMagnitude() const { return x * x + y * y + z * z; }
  float Magnitude() const { return Mathf::Sqrt(SqrMagnitude()); }
  Vector3 Normalized() const;  // zero if this is almost zero
  void Normalize() { *this = Normalized(); }

  bool Equals(const Vector3& other) const;  // exact, unlike ==
  std::string ToString() const;

  friend constexpr Vector3 operator-(const Vector3& a) { return {-a.x, -a.y, -a.z}; }
  friend constexpr Vector3 operator+(const Vector3& a, const Vector3& b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z};
  }
  friend constexpr Vector3 operator-(const Vector3& a, const Vector3& b) {
    return {a.x - b.x, a.y - b.y, a.z - b.z};
  }
  friend constexpr Vector3 operator*(const Vector3& a, float f) { return {a.x * f, a.y * f, a.z * f}; }
  friend constexpr Vector3 operator*(float f, const Vector3& a) { return a * f; }
  friend constexpr Vector3 operator/(const Vector3& a, float f) { return {a.x / f, a.y / f, a.z / f}; }
  constexpr Vector3& operator+=(const Vector3& other) { return *this = *this + other; }
  constexpr Vector3& operator-=(const Vector3& other) { return *this = *this - other; }
  constexpr Vector3& operator*=(float f) { return *this = *this * f; }
  friend constexpr bool operator==(const Vector3& a, const Vector3& b) {
    return (a - b).SqrMagnitude() < 9.99999944e-11f;
  }

  static constexpr Vector3 Scale(const Vector3& a, const Vector3& b) {
    return {a.x * b.x, a.y * b.y, a.z * b.z};
  }
  static constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
  static constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
  }
  static float Distance(const Vector3& a, const Vector3& b) { return (a - b).Magnitude(); }
  static constexpr Vector3 LerpUnclamped(const Vector3& a, const Vector3& b, float t) {
    return a + (b - a) * t;
  }
  static constexpr Vector3 Lerp(const Vector3& a, const Vector3& b, float t) {
    return LerpUnclamped(a, b, Mathf::Clamp01(t));
  }
  static Vector3 Min(const Vector3& a, const Vector3& b);
  static Vector3 Max(const Vector3& a, const Vector3& b);
  static Vector3 MoveTowards(const Vector3& current, const Vector3& target, float maxDistanceDelta);
  static Vector3 ClampMagnitude(const Vector3& a, float maxLength);
  static Vector3 Reflect(const Vector3& direction, const Vector3& normal);
  static Vector3 Project(const Vector3& a, const Vector3& onNormal);
  static Vector3 ProjectOnPlane(const Vector3& a, const Vector3& planeNormal);
  static float Angle(const Vector3& from, const Vector3& to);  // in degrees
  static float SignedAngle(const Vector3& from, const Vector3& to, const Vector3& axis);
};

inline constexpr Vector3 Vector3::Zero{0, 0, 0};
inline constexpr Vector3 Vector3::One{1, 1, 1};
inline constexpr Vector3 Vector3::Up{0, 1, 0};
inline constexpr Vector3 Vector3::Down{0, -1, 0};
inline constexpr Vector3 Vector3::Left{-1, 0, 0};
inline constexpr Vector3 Vector3::Right{1, 0, 0};
inline constexpr Vector3 Vector3::Forward{0, 0, 1};
inline constexpr Vector3 Vector3::Back{0, 0, -1};
inline constexpr Vector3 Vector3::PositiveInfinity{Mathf::Infinity, Mathf::Infinity, Mathf::Infinity};
inline constexpr Vector3 Vector3::NegativeInfinity{Mathf::NegativeInfinity, Mathf::NegativeInfinity,
                                                   Mathf::NegativeInfinity};

}  // namespace kelpo
