#pragma once

#include <cmath>

#include "foundation/Vector2.h"

namespace kelpo {

// Where the points of one flat space lie in another.
struct Affine {
  Vector2 X{1, 0}, Y{0, 1}, Origin{0, 0};

  Vector2 operator()(Vector2 point) const { return X * point.x + Y * point.y + Origin; }
  Affine operator*(const Affine& inner) const {
    return {X * inner.X.x + Y * inner.X.y, X * inner.Y.x + Y * inner.Y.y, (*this)(inner.Origin)};
  }
  float Height() const { return std::hypot(Y.x, Y.y); }  // of what is 1 high inside
};

}  // namespace kelpo
