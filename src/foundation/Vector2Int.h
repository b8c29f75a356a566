#pragma once

#include <cstddef>
#include <functional>
#include <string>

#include "foundation/Vector2.h"
#include "foundation/Wrapping.h"

namespace kelpo {

// A cell of a grid, or a step between two.
struct Vector2Int {
  int x = 0;
  int y = 0;

  static const Vector2Int Zero, One, Up, Down, Left, Right;

  int& operator[](int index);
  int operator[](int index) const;

  constexpr void Set(int newX, int newY) { *this = {newX, newY}; }
  constexpr void Clamp(Vector2Int min, Vector2Int max) { *this = Min(max, Max(min, *this)); }
  constexpr int SqrMagnitude() const { return WrapAdd(WrapMultiply(x, x), WrapMultiply(y, y)); }
  float Magnitude() const { return Mathf::Sqrt(static_cast<float>(SqrMagnitude())); }
  std::string ToString() const;

  constexpr operator Vector2() const {  // NOLINT: every cell is a point
    return {static_cast<float>(x), static_cast<float>(y)};
  }

  friend constexpr Vector2Int operator+(Vector2Int a, Vector2Int b) {
    return {WrapAdd(a.x, b.x), WrapAdd(a.y, b.y)};
  }
  friend constexpr Vector2Int operator-(Vector2Int a, Vector2Int b) {
    return {WrapSubtract(a.x, b.x), WrapSubtract(a.y, b.y)};
  }
  friend constexpr Vector2Int operator*(Vector2Int a, Vector2Int b) {
    return {WrapMultiply(a.x, b.x), WrapMultiply(a.y, b.y)};
  }
  friend constexpr Vector2Int operator*(Vector2Int a, int i) { return a * Vector2Int{i, i}; }
  friend constexpr bool operator==(const Vector2Int&, const Vector2Int&) = default;

  static float Distance(Vector2Int a, Vector2Int b) { return (a - b).Magnitude(); }
  static constexpr Vector2Int Min(Vector2Int a, Vector2Int b) {
    return {Mathf::Min(a.x, b.x), Mathf::Min(a.y, b.y)};
  }
  static constexpr Vector2Int Max(Vector2Int a, Vector2Int b) {
    return {Mathf::Max(a.x, b.x), Mathf::Max(a.y, b.y)};
  }

  static Vector2Int FloorToInt(Vector2 v) { return {Mathf::FloorToInt(v.x), Mathf::FloorToInt(v.y)}; }
  static Vector2Int CeilToInt(Vector2 v) { return {Mathf::CeilToInt(v.x), Mathf::CeilToInt(v.y)}; }
  static Vector2Int RoundToInt(Vector2 v) { return {Mathf::RoundToInt(v.x), Mathf::RoundToInt(v.y)}; }
};

inline constexpr Vector2Int Vector2Int::Zero{0, 0};
inline constexpr Vector2Int Vector2Int::One{1, 1};
inline constexpr Vector2Int Vector2Int::Up{0, 1};
inline constexpr Vector2Int Vector2Int::Down{0, -1};
inline constexpr Vector2Int Vector2Int::Left{-1, 0};
inline constexpr Vector2Int Vector2Int::Right{1, 0};

}  // namespace kelpo

template <>
struct std::hash<kelpo::Vector2Int> {
  std::size_t operator()(kelpo::Vector2Int cell) const {
    return static_cast<std::size_t>(cell.x ^ (cell.y << 2));
  }
};
