#include "presentation/shapes/Triangulator.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace kelpo {
namespace {

float Cross(Vector2 a, Vector2 b) { return a.x * b.y - a.y * b.x; }

float AreaOf(const std::vector<Vector2>& polygon) {
  float area = 0;
  for (std::size_t i = 0; i < polygon.size(); ++i)
    area += Cross(polygon[i], polygon[(i + 1) % polygon.size()]) / 2;
  return area;
}

bool IsInside(Vector2 a, Vector2 b, Vector2 c, Vector2 point) {
  return Cross(c - b, point - b) >= 0 && Cross(a - c, point - c) >= 0 && Cross(b - a, point - a) >= 0;
}

}  // namespace

// Ear clipping: goes round and cuts off every convex corner that has no other point in it.
std::vector<std::uint16_t> Triangulate(const std::vector<Vector2>& polygon) {
  std::vector<std::uint16_t> left(polygon.size()), triangles;
  std::iota(left.begin(), left.end(), std::uint16_t(0));
  if (AreaOf(polygon) <= 0) std::ranges::reverse(left);
  std::size_t at = 0;
  for (std::size_t triesLeft = 2 * left.size(); left.size() > 2 && triesLeft > 0; --triesLeft) {
    const std::size_t count = left.size();
    const std::uint16_t corner[] = {left[at % count], left[(at + 1) % count], left[(at + 2) % count]};
    const Vector2 a = polygon[corner[0]], b = polygon[corner[1]], c = polygon[corner[2]];
    const bool isEar =
        Cross(b - a, c - a) > 0 && std::ranges::none_of(left, [&](std::uint16_t other) {
          return std::ranges::find(corner, other) == std::end(corner) && IsInside(a, b, c, polygon[other]);
        });
    if (isEar) {
      triangles.insert(triangles.end(), std::begin(corner), std::end(corner));
      left.erase(left.begin() + std::ptrdiff_t((at + 1) % count));
      triesLeft = 2 * left.size() + 1;
    }
    at = (at + 1) % left.size();
  }
  return triangles;
}

Mesh FilledPolygon(std::vector<Vector2> polygon) {
  Mesh mesh{.Triangles = Triangulate(polygon)};
  mesh.Points = std::move(polygon);
  return mesh;
}

}  // namespace kelpo
