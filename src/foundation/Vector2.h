#pragma once

#include <string>

#include "foundation/Mathf.h"

namespace kelpo {

// A point or a direction in the plane. y grows upwards, angles are in degrees, counter-clockwise.
struct Vector2 {
  float x = 0;
  float y = 0;

  static constexpr float kEpsilon = 1e-05f;
  static const Vector2 Zero, One, Up, Down, Left, Right, PositiveInfinity, NegativeInfinity;

  float& operator[](int index);
  float operator[](int index) const;

  constexpr void Set(float newX, float newY) { *this = {newX, newY}; }
  constexpr Vector2 WithX(float newX) const { return {newX, y}; }
  constexpr Vector2 WithY(float newY) const { return {x, newY}; }

  constexpr float SqrMagnitude() const { return x * x + y * y; }
  float Magnitude() const { return Mathf::Sqrt(SqrMagnitude()); }
  Vector2 Normalized() const {  // zero if this is almost zero
    const float magnitude = Magnitude();
    return magnitude > kEpsilon ? Vector2{x / magnitude, y / magnitude} : Vector2{};
  }
  void Normalize() { *this = Normalized(); }

  // Exact comparison, where NaN equals NaN. == ignores tiny differences.
  bool Equals(Vector2 other) const;
  std::string ToString() const;

  friend constexpr Vector2 operator-(Vector2 a) { return {-a.x, -a.y}; }
  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
  friend constexpr Vector2 operator*(float f, Vector2 a) { return {a.x * f, a.y * f}; }
  friend constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }
  constexpr Vector2& operator+=(Vector2 other) { return *this = *this + other; }
  constexpr Vector2& operator-=(Vector2 other) { return *this = *this - other; }
  constexpr Vector2& operator*=(float f) { return *this = *this * f; }
  friend constexpr bool operator==(Vector2 a, Vector2 b) { return (a - b).SqrMagnitude() < 9.99999944e-11f; }

  static constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
  static float Distance(Vector2 a, Vector2 b) { return (a - b).Magnitude(); }
  static constexpr Vector2 Perpendicular(Vector2 a) { return {-a.y, a.x}; }
  static constexpr Vector2 Min(Vector2 a, Vector2 b) { return {Mathf::Min(a.x, b.x), Mathf::Min(a.y, b.y)}; }
  static constexpr Vector2 Max(Vector2 a, Vector2 b) { return {Mathf::Max(a.x, b.x), Mathf::Max(a.y, b.y)}; }
  static Vector2 Abs(Vector2 a) { return {Mathf::Abs(a.x), Mathf::Abs(a.y)}; }

  static constexpr Vector2 LerpUnclamped(Vector2 a, Vector2 b, float t) { return a + (b - a) * t; }
  static constexpr Vector2 Lerp(Vector2 a, Vector2 b, float t) {
    return LerpUnclamped(a, b, Mathf::Clamp01(t));
  }
  static constexpr float LerpDot(Vector2 a, Vector2 b) { return (Dot(a, b) + 1) * 0.5f; }

  static float Angle(Vector2 from, Vector2 to);        // 0 to 180
  static float SignedAngle(Vector2 from, Vector2 to);  // negative when `to` lies clockwise of `from`
  static Vector2 Rotate(Vector2 a, float degrees);
  static Vector2 Reflect(Vector2 direction, Vector2 normal);
  static Vector2 ClampMagnitude(Vector2 a, float maxLength);
  static Vector2 MoveTowards(Vector2 current, Vector2 target, float maxDistanceDelta);

  // Returns the next position on the way to the target, which it approaches like a damped spring without
  // overshooting. Updates `currentVelocity`.
  static Vector2 SmoothDamp(Vector2 current, Vector2 target, Vector2& currentVelocity, float smoothTime,
                            float maxSpeed, float deltaTime);
};

inline constexpr Vector2 Vector2::Zero{0, 0};
inline constexpr Vector2 Vector2::One{1, 1};
inline constexpr Vector2 Vector2::Up{0, 1};
inline constexpr Vector2 Vector2::Down{0, -1};
inline constexpr Vector2 Vector2::Left{-1, 0};
inline constexpr Vector2 Vector2::Right{1, 0};
inline constexpr Vector2 Vector2::PositiveInfinity{Mathf::Infinity, Mathf::Infinity};
inline constexpr Vector2 Vector2::NegativeInfinity{Mathf::NegativeInfinity, Mathf::NegativeInfinity};

}  // namespace kelpo
