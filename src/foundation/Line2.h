#pragma once

#include <optional>
#include <span>

#include "foundation/Vector2.h"

namespace kelpo {

class Rnd;

// A straight line between two points.
struct Line2 {
  Vector2 From;
  Vector2 To;

  constexpr Vector2 Vector() const { return To - From; }
  float Length() const { return Vector().Magnitude(); }
  constexpr float MinX() const { return Mathf::Min(From.x, To.x); }
  constexpr float MinY() const { return Mathf::Min(From.y, To.y); }
  constexpr float MaxX() const { return Mathf::Max(From.x, To.x); }
  constexpr float MaxY() const { return Mathf::Max(From.y, To.y); }
  bool IsVertical() const { return Mathf::Approximately(From.x, To.x); }

  // The point where both cross; LineIntersection extends them infinitely. None if they are parallel.
  std::optional<Vector2> LineIntersection(const Line2& other) const;
  std::optional<Vector2> LineSegmentIntersection(const Line2& other) const;

  // Every point of every segment is equally likely.
  static Vector2 GetRandomPointOnAny(std::span<const Line2> segments, Rnd& rnd);

  friend constexpr bool operator==(const Line2&, const Line2&) = default;
};

}  // namespace kelpo
