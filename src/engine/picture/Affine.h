#pragma once

#include <cmath>
#include <span>

#include "engine/stage/Matrix.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

// The smallest rectangle around all points; an empty one for none.
inline Rect BoundsOf(std::span<const Vector2> points) {
  if (points.empty()) return {};
  Vector2 low = points.front();
  Vector2 high = low;
  for (const Vector2 point : points) {
    low = Vector2::Min(low, point);
    high = Vector2::Max(high, point);
  }
  return Rect::MinMaxRect(low.x, low.y, high.x, high.y);
}

// A 2D affine transform from one coordinate space to another.
struct Affine {
  Vector2 X{1, 0}, Y{0, 1}, Origin{0, 0};

  // The 2D part of a 3D transform, without z.
  static Affine Of(const Matrix& space) {
    return {static_cast<Vector2>(space.Axes[0]), static_cast<Vector2>(space.Axes[1]),
            static_cast<Vector2>(space.Origin)};
  }

  Vector2 operator()(Vector2 point) const { return X * point.x + Y * point.y + Origin; }
  Rect BoundsOf(const Rect& area) const {  // the bounding box of the transformed area
    const Vector2 corners[] = {(*this)(area.Min()), (*this)({area.XMax(), area.y}),
                               (*this)({area.x, area.YMax()}), (*this)(area.Max())};
    return kelpo::BoundsOf(corners);
  }
  Affine operator*(const Affine& inner) const {
    return {X * inner.X.x + Y * inner.X.y, X * inner.Y.x + Y * inner.Y.y, (*this)(inner.Origin)};
  }
  float ScaleY() const { return std::hypot(Y.x, Y.y); }  // the scale along the y axis
};

}  // namespace kelpo
