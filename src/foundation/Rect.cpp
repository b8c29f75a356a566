#include "foundation/Rect.h"

#include <limits>
#include <utility>

#include "foundation/Rnd.h"

namespace kelpo {

std::optional<Rect> Rect::Intersect(const Rect& other) const {
  const Vector2 min = Vector2::Max(Min(), other.Min());
  const Vector2 max = Vector2::Min(Max(), other.Max());
  if (min.x > max.x || min.y > max.y) return std::nullopt;
  return MinMaxRect(min.x, min.y, max.x, max.y);
}

Rect Rect::OrderMinMax(Rect rect) {
  const Vector2 min = rect.Min();
  const Vector2 max = rect.Max();
  if (min.x > max.x) rect.x = max.x, rect.width = min.x - max.x;
  if (min.y > max.y) rect.y = max.y, rect.height = min.y - max.y;
  return rect;
}

std::array<Line2, 4> Rect::Sides() const {
  const Vector2 topLeft{x, YMax()};
  const Vector2 bottomRight{XMax(), y};
  return {Line2{Min(), topLeft}, Line2{topLeft, Max()}, Line2{Max(), bottomRight}, Line2{Min(), bottomRight}};
}

Vector2 Rect::GetRndPointInside(Rnd& rnd) const {
  const float r1 = rnd.Value();
  const float r2 = rnd.Value();
  return {x + (XMax() - x) * r1, y + (YMax() - y) * r2};
}

Vector2 Rect::GetRndPointOnBorder(Rnd& rnd) const {
  const std::array<Line2, 4> sides = Sides();
  const Line2 side = rnd.GetAny(sides);
  return side.From + side.Vector() * rnd.Value();
}

std::optional<Rect::RayCastOutput> Rect::RayCastFromOutside(const RayCastInput& input) const {
  const Vector2 way = input.To - input.From;
  const Vector2 min = Min();
  const Vector2 max = Max();
  Vector2 normal;
  float enter = std::numeric_limits<float>::lowest();
  float leave = std::numeric_limits<float>::max();

  for (int axis = 0; axis < 2; ++axis) {
    const float from = input.From[axis];
    if (Mathf::Abs(way[axis]) < 0.001f) {  // runs along the other axis
      if (from < min[axis] || max[axis] < from) return std::nullopt;
      continue;
    }
    const float inverse = 1 / way[axis];
    float t1 = inverse * (min[axis] - from);
    float t2 = inverse * (max[axis] - from);
    float side = -1;
    if (t1 > t2) std::swap(t1, t2), side = 1;
    if (t1 > enter) {
      normal = {};
      normal[axis] = side;
      enter = t1;
    }
    leave = Mathf::Min(leave, t2);
    if (enter > leave) return std::nullopt;
  }

  if (enter < 0 || input.MaxFraction < enter) return std::nullopt;
  return RayCastOutput{normal, enter, input.From + way * enter};
}

std::string Rect::ToString() const { return Min().ToString() + " " + Max().ToString(); }

}  // namespace kelpo
