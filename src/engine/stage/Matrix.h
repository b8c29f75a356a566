#pragma once

#include <array>

#include "foundation/Vector3.h"

namespace kelpo {

// Where a point of one space lies in another: turned, scaled and moved.
struct Matrix {
  std::array<Vector3, 3> Axes{Vector3{1, 0, 0}, Vector3{0, 1, 0}, Vector3{0, 0, 1}};
  Vector3 Origin{0, 0, 0};

  // Turned about z first, then x, then y; in degrees, against the clock.
  static Matrix Turned(Vector3 angles);
  static Matrix Of(Vector3 position, Vector3 angles, Vector3 scale);

  Vector3 Direction(Vector3 v) const { return Axes[0] * v.x + Axes[1] * v.y + Axes[2] * v.z; }
  Vector3 Point(Vector3 v) const { return Direction(v) + Origin; }
  Matrix operator*(const Matrix& inner) const;
  Matrix Inverse() const;  // a flattened space has none: what can't be told is 0

  // The point of the flat inner space that is seen there; 0 where that is seen from its edge.
  Vector2 FlatPointAt(Vector2 outer) const;

  Vector3 Scale() const;   // lengths of the axes; x is negative in a mirrored space
  Vector3 Angles() const;  // as Turned takes them
};

}  // namespace kelpo
