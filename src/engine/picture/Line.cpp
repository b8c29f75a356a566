#include "engine/picture/Line.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace kelpo {

namespace {

// The direction from a to b, or `before` if they are the same point.
Vector2 Direction(Vector2 a, Vector2 b, Vector2 before) {
  const Vector2 offset = b - a;
  const float length = std::hypot(offset.x, offset.y);
  return length > 1e-6f ? offset * (1 / length) : before;
}

// The offset from a corner to an edge at distance 1 (a mitre joint); shortened in sharp corners.
Vector2 Aside(Vector2 in, Vector2 out) {
  constexpr float Longest = 2;
  const Vector2 sum = in + out;
  const float length = std::hypot(sum.x, sum.y);
  if (length < 1e-3f) return {-in.y, in.x};
  return Vector2{-sum.y, sum.x} * (1 / length * std::min(Longest, 2 / length));
}

}  // namespace

// Each point becomes four vertices in a row across the line: transparent, opaque, opaque, transparent.
void DrawLine(DrawList& list, std::span<const Vector2> points, const LineLook& look) {
  const std::size_t count = points.size();
  if (count < 2) return;
  const float soft = 0.5f / list.PixelsPerUnit();
  const std::size_t rows = look.IsLoop ? count + 1 : count;

  std::vector<Vertex> vertices;
  vertices.reserve(rows * 4);
  Vector2 in =
      look.IsLoop ? Direction(points[count - 1], points[0], {1, 0}) : Direction(points[0], points[1], {1, 0});
  for (std::size_t row = 0; row < rows; ++row) {
    const Vector2 point = points[row % count];
    const bool isEnd = row + 1 == count && !look.IsLoop;
    const Vector2 out = isEnd ? in : Direction(point, points[(row + 1) % count], in);
    const Vector2 aside = Aside(in, out);
    in = out;

    const float part = static_cast<float>(row) / static_cast<float>(rows - 1);
    const float half = (look.StartWidth + (look.EndWidth - look.StartWidth) * part) / 2;
    const Tint full = Color::Lerp(look.StartColor, look.EndColor, part);
    const auto add = [&](float distance, const Tint& tint) {
      const Vector2 at = point + aside * distance;
      vertices.push_back({at.x, at.y, 0.5f, 0.5f, tint});
    };
    const Tint clear = Color{};
    add(half + soft, clear);
    add(std::max(0.0f, half - soft), full);
    add(-std::max(0.0f, half - soft), full);
    add(-half - soft, clear);
  }

  // 16-bit indices can address 65,536 vertices, so a long line is drawn in pieces.
  constexpr std::size_t Piece = 16000;
  std::vector<std::uint16_t> indices;
  for (std::size_t first = 0; first + 1 < rows; first += Piece) {
    const std::size_t last = std::min(rows - 1, first + Piece);
    indices.clear();
    for (std::size_t row = 0; row < last - first; ++row) {
      for (std::size_t side = 0; side < 3; ++side) {
        const std::size_t corner = row * 4 + side;
        for (const std::size_t index : {corner, corner + 1, corner + 5, corner, corner + 5, corner + 4}) {
          indices.push_back(static_cast<std::uint16_t>(index));
        }
      }
    }
    list.Add(*Texture::White(), std::span(vertices).subspan(first * 4, (last - first + 1) * 4), indices);
  }
}

}  // namespace kelpo
