#pragma once

#include <algorithm>
#include <limits>

#include "foundation/Vector2.h"
#include "physics/QuibRayCast.h"

namespace kelpo {

// An axis-aligned box; y grows upwards.
struct QuibAABB {
  float Top = 0;
  float Bottom = 0;
  float Left = 0;
  float Right = 0;

  static constexpr QuibAABB FromCenter(Vector2 center, Vector2 extents) {
    return {center.y + extents.y, center.y - extents.y, center.x - extents.x, center.x + extents.x};
  }
  static constexpr QuibAABB FromCenter(Vector2 center, float radius) {
    return FromCenter(center, {radius, radius});
  }
  static constexpr QuibAABB Empty() {  // merging it with another box gives that box
    constexpr float infinity = std::numeric_limits<float>::infinity();
    return {-infinity, infinity, infinity, -infinity};
  }

  constexpr float Width() const { return Right - Left; }
  constexpr float Height() const { return Top - Bottom; }
  constexpr float Perimeter() const { return 2 * (Width() + Height()); }
  constexpr Vector2 Center() const { return {Left + Width() * 0.5f, Bottom + Height() * 0.5f}; }

  constexpr QuibAABB Expanded(float amount) const {
    return {Top + amount, Bottom - amount, Left - amount, Right + amount};
  }
  constexpr QuibAABB Merged(const QuibAABB& b) const {
    return {std::max(Top, b.Top), std::min(Bottom, b.Bottom), std::min(Left, b.Left),
            std::max(Right, b.Right)};
  }
  constexpr QuibAABB Swept(Vector2 way) const {  // the area that it covers when it moves by `way`
    return Merged({Top + way.y, Bottom + way.y, Left + way.x, Right + way.x});
  }

  // Points on the edge are inside; boxes that only touch don't intersect.
  constexpr bool QueryPoint(Vector2 p) const {
    return Left <= p.x && p.x <= Right && Bottom <= p.y && p.y <= Top;
  }
  constexpr bool QueryCircleApprox(Vector2 origin, float radius) const {
    return Expanded(radius).QueryPoint(origin);
  }
  constexpr bool Intersect(const QuibAABB& b) const {
    return b.Left < Right && Left < b.Right && Bottom < b.Top && b.Bottom < Top;
  }
  constexpr bool Contains(const QuibAABB& b) const {
    return b.Top <= Top && Bottom <= b.Bottom && b.Right <= Right && Left <= b.Left;
  }

  bool RayCast(const QuibRayCast& ray) const {
    const Vector2 near{ray.SignX() ? Right : Left, ray.SignY() ? Top : Bottom};
    const Vector2 far{ray.SignX() ? Left : Right, ray.SignY() ? Bottom : Top};
    const Vector2 enter = ray.InvDirection * (near - ray.Origin);
    const Vector2 leave = ray.InvDirection * (far - ray.Origin);
    if (enter.x > leave.y || enter.y > leave.x) return false;
    if (std::min(leave.x, leave.y) <= 0) return false;  // the box is behind the ray
    return std::max(enter.x, enter.y) < ray.Distance;
  }
  bool CircleCastApprox(const QuibRayCast& ray, float radius) const { return Expanded(radius).RayCast(ray); }
};

}  // namespace kelpo
