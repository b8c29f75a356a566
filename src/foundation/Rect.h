#pragma once

#include <array>
#include <concepts>
#include <optional>
#include <string>

#include "foundation/Line2.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Rnd;

// An axis-aligned rectangle: its minimum corner (y grows upwards) and its size.
struct Rect {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  static constexpr Rect MinMaxRect(float xMin, float yMin, float xMax, float yMax) {
    return {xMin, yMin, xMax - xMin, yMax - yMin};
  }
  static constexpr Rect FromCenterSize(Vector2 center, Vector2 size) {
    return {center.x - size.x * 0.5f, center.y - size.y * 0.5f, size.x, size.y};
  }

  constexpr float XMin() const { return x; }
  constexpr float YMin() const { return y; }
  constexpr float XMax() const { return x + width; }
  constexpr float YMax() const { return y + height; }
  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return {XMax(), YMax()}; }
  constexpr Vector2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
  constexpr Vector2 Size() const { return {width, height}; }

  // Setting an edge or a corner leaves the opposite one where it is; x, y and the centre move the whole.
  constexpr void SetXMin(float value) { width += x - value, x = value; }
  constexpr void SetYMin(float value) { height += y - value, y = value; }
  constexpr void SetXMax(float value) { width = value - x; }
  constexpr void SetYMax(float value) { height = value - y; }
  constexpr void SetMin(Vector2 value) { SetXMin(value.x), SetYMin(value.y); }
  constexpr void SetMax(Vector2 value) { SetXMax(value.x), SetYMax(value.y); }
  constexpr void SetCenter(Vector2 value) { *this = FromCenterSize(value, Size()); }

  // The minimum edges belong to the rectangle, the maximum edges don't.
  constexpr bool Contains(Vector2 point) const {
    return x <= point.x && point.x < XMax() && y <= point.y && point.y < YMax();
  }
  constexpr bool Contains(Vector2 point, float pad) const {
    return x - pad <= point.x && point.x < XMax() + pad && y - pad <= point.y && point.y < YMax() + pad;
  }
  // With `allowInverse`, a rectangle of negative size contains points, too. The edges at x and y belong to
  // it, as always.
  constexpr bool Contains(Vector2 point, std::same_as<bool> auto allowInverse) const {
    const auto isWithin = [allowInverse](float value, float from, float size) {
      if (allowInverse && size < 0) return from >= value && value > from + size;
      return from <= value && value < from + size;
    };
    return isWithin(point.x, x, width) && isWithin(point.y, y, height);
  }
  constexpr bool Contains(const Rect& other) const {
    return other.x >= x && other.XMax() <= XMax() && other.y >= y && other.YMax() <= YMax();
  }

  // Rectangles that only touch don't overlap, but have an intersection without area.
  constexpr bool Overlaps(const Rect& other) const {
    return x < other.XMax() && other.x < XMax() && y < other.YMax() && other.y < YMax();
  }
  bool Overlaps(const Rect& other, bool allowInverse) const {
    return allowInverse ? OrderMinMax(*this).Overlaps(OrderMinMax(other)) : Overlaps(other);
  }
  std::optional<Rect> Intersect(const Rect& other) const;

  static Rect OrderMinMax(Rect rect);  // the same rectangle without negative sizes
  constexpr Rect Expand(Vector2 indents) const {
    return {x - indents.x, y - indents.y, width + 2 * indents.x, height + 2 * indents.y};
  }
  constexpr Rect Shrink(Vector2 indents) const { return Expand(-indents); }
  constexpr Rect Shrink(float indent) const { return Expand({-indent, -indent}); }

  // Convert between points and coordinates from (0, 0), the minimum corner, to (1, 1), the maximum corner.
  static constexpr Vector2 NormalizedToPoint(const Rect& rect, Vector2 coordinates) {
    return {Mathf::Lerp(rect.x, rect.XMax(), coordinates.x), Mathf::Lerp(rect.y, rect.YMax(), coordinates.y)};
  }
  static constexpr Vector2 PointToNormalized(const Rect& rect, Vector2 point) {
    return {Mathf::InverseLerp(rect.x, rect.XMax(), point.x),
            Mathf::InverseLerp(rect.y, rect.YMax(), point.y)};
  }

  std::array<Line2, 4> Sides() const;  // left, top, right, bottom
  Vector2 GetRndPointInside(Rnd& rnd) const;
  Vector2 GetRndPointOnBorder(Rnd& rnd) const;  // each side is equally likely, whatever its length

  struct RayCastInput {
    Vector2 From;
    Vector2 To;
    float MaxFraction = 1;
  };
  struct RayCastOutput {
    Vector2 Normal;
    float Fraction = 0;
    Vector2 Point;
  };
  // Where a ray enters the rectangle; none if it misses or starts inside.
  std::optional<RayCastOutput> RayCastFromOutside(const RayCastInput& input) const;

  std::string ToString() const;

  friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

}  // namespace kelpo
