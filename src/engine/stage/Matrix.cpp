#include "engine/stage/Matrix.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace kelpo {

namespace {

constexpr float Degree = std::numbers::pi_v<float> / 180;

}  // namespace

Matrix Matrix::Rotation(Vector3 angles) {
  const float sz = std::sin(angles.z * Degree), cz = std::cos(angles.z * Degree);
  if (angles.x == 0 && angles.y == 0)
    return {{Vector3{cz, sz, 0}, Vector3{-sz, cz, 0}, Vector3{0, 0, 1}}, {}};
  const float sx = std::sin(angles.x * Degree), cx = std::cos(angles.x * Degree);
  const float sy = std::sin(angles.y * Degree), cy = std::cos(angles.y * Degree);
  return {{Vector3{cy * cz + sy * sx * sz, cx * sz, -sy * cz + cy * sx * sz},
           Vector3{-cy * sz + sy * sx * cz, cx * cz, sy * sz + cy * sx * cz}, Vector3{sy * cx, -sx, cy * cx}},
          {}};
}

Matrix Matrix::Of(Vector3 position, Vector3 angles, Vector3 scale) {
  Matrix matrix = Rotation(angles);
  matrix.Axes = {matrix.Axes[0] * scale.x, matrix.Axes[1] * scale.y, matrix.Axes[2] * scale.z};
  matrix.Origin = position;
  return matrix;
}

Matrix Matrix::operator*(const Matrix& inner) const {
  return {{Direction(inner.Axes[0]), Direction(inner.Axes[1]), Direction(inner.Axes[2])},
          Point(inner.Origin)};
}

Matrix Matrix::Inverse() const {
  const float volume = Vector3::Dot(Axes[0], Vector3::Cross(Axes[1], Axes[2]));
  const float factor = volume == 0 ? 0 : 1 / volume;
  const Vector3 x = Vector3::Cross(Axes[1], Axes[2]) * factor;
  const Vector3 y = Vector3::Cross(Axes[2], Axes[0]) * factor;
  const Vector3 z = Vector3::Cross(Axes[0], Axes[1]) * factor;
  Matrix inverse{{Vector3{x.x, y.x, z.x}, Vector3{x.y, y.y, z.y}, Vector3{x.z, y.z, z.z}}, {}};
  inverse.Origin = inverse.Direction(Origin) * -1;
  return inverse;
}

Vector2 Matrix::FlatPointAt(Vector2 outer) const {
  const Vector3 &x = Axes[0], &y = Axes[1];
  const float area = x.x * y.y - x.y * y.x;
  if (area == 0) return {};
  const Vector2 offset = outer - static_cast<Vector2>(Origin);
  return {(offset.x * y.y - offset.y * y.x) / area, (offset.y * x.x - offset.x * x.y) / area};
}

Vector3 Matrix::Scale() const {
  const float mirror = Vector3::Dot(Axes[0], Vector3::Cross(Axes[1], Axes[2])) < 0 ? -1.0f : 1.0f;
  return {mirror * Axes[0].Magnitude(), Axes[1].Magnitude(), Axes[2].Magnitude()};
}

Vector3 Matrix::Angles() const {
  const Vector3 scale = Scale();
  const auto along = [](Vector3 axis, float length) { return length == 0 ? axis : axis * (1 / length); };
  const Vector3 x = along(Axes[0], scale.x), y = along(Axes[1], scale.y), z = along(Axes[2], scale.z);
  const float aboutX = std::asin(std::clamp(-z.y, -1.0f, 1.0f));
  if (std::abs(z.y) > 0.99999f)
    return {aboutX / Degree, 0, std::atan2(-y.x, x.x) / Degree};  // gimbal lock: z and y are the same axis
  return {aboutX / Degree, std::atan2(z.x, z.z) / Degree, std::atan2(x.y, y.y) / Degree};
}

}  // namespace kelpo
