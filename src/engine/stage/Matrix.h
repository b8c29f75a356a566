#pragma once

#include <array>

#include "foundation/Vector3.h"

namespace kelpo {

// An affine transform from one 3D space to another: rotation, scale and translation.
struct Matrix {
  std::array<Vector3, 3> Axes{Vector3{1, 0, 0}, Vector3{0, 1, 0}, Vector3{0, 0, 1}};
  Vector3 Origin{0, 0, 0};

  // A rotation about z first, then x, then y; in degrees, counter-clockwise.
  static Matrix Rotation(Vector3 angles);
  static Matrix Of(Vector3 position, Vector3 angles, Vector3 scale);

  Vector3 Direction(Vector3 v) const { return Axes[0] * v.x + Axes[1] * v.y + Axes[2] * v.z; }
  Vector3 Point(Vector3 v) const { return Direction(v) + Origin; }
  Matrix operator*(const Matrix& inner) const;
  Matrix Inverse() const;  // all zeros if there is none, as for a scale of 0

  // The point of the inner space's xy plane that is seen at `outer`; (0, 0) if that plane is seen edge-on.
  Vector2 FlatPointAt(Vector2 outer) const;

  Vector3 Scale() const;   // lengths of the axes; x is negative in a mirrored space
  Vector3 Angles() const;  // in degrees, as Rotation takes them
};

}  // namespace kelpo
