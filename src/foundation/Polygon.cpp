#include "foundation/Polygon.h"

#include <limits>

#include "foundation/Vector2Extention.h"

namespace kelpo {

Polygon Polygon::NewBox(float size) {
  const float half = size * 0.5f;
  return {{{-half, -half}, {-half, half}, {half, half}, {half, -half}}};
}

Polygon Polygon::Transform(Vector2 position) const {
  Polygon moved = *this;
  for (Vector2& point : moved.Points) point += position;
  return moved;
}

Polygon Polygon::Inflate(float distance) const {
  Polygon inflated = *this;
  for (int i = 0; i < static_cast<int>(Points.size()); ++i) {
    const auto [previous, point, next] = CornerAt(i);
    const Vector2 inwards = (previous - point).Normalized() + (next - point).Normalized();
    inflated.Points[i] = point + inwards * (PointIsConcave(i) ? distance : -distance);
  }
  return inflated;
}

Rect Polygon::GetBoundingBox() const {
  constexpr float largest = std::numeric_limits<float>::max();
  Vector2 min{largest, largest};
  Vector2 max{-largest, -largest};
  for (const Vector2 point : Points) {
    min = Vector2::Min(min, point);
    max = Vector2::Max(max, point);
  }
  return Rect::MinMaxRect(min.x, min.y, max.x, max.y);
}

bool Polygon::PointIsConcave(int pointIndex) const {
  const auto [previous, point, next] = CornerAt(pointIndex);
  return Vector2Extention::Cross(point - previous, next - point) > 0;
}

Polygon::Corner Polygon::CornerAt(int pointIndex) const {
  const std::size_t index = pointIndex;
  const Vector2 point = Points.at(index);
  return {index == 0 ? Points.back() : Points[index - 1], point,
          index + 1 == Points.size() ? Points.front() : Points[index + 1]};
}

}  // namespace kelpo
