#include "foundation/Line2.h"

#include <stdexcept>

#include "foundation/Rnd.h"
#include "foundation/Vector2Extention.h"

namespace kelpo {

std::optional<Vector2> Line2::LineIntersection(const Line2& other) const {
  const float turn = Vector2Extention::Cross(Vector(), other.Vector());
  if (turn == 0) return std::nullopt;
  return From + Vector() * (Vector2Extention::Cross(other.From - From, other.Vector()) / turn);
}

std::optional<Vector2> Line2::LineSegmentIntersection(const Line2& other) const {
  const auto isWithin = [](const Line2& line, Vector2 point) {
    return Vector2::Dot(line.From - point, line.To - point) <= 0;
  };
  const std::optional<Vector2> point = LineIntersection(other);
  return point && isWithin(*this, *point) && isWithin(other, *point) ? point : std::nullopt;
}

Vector2 Line2::GetRandomPointOnAny(std::span<const Line2> segments, Rnd& rnd) {
  if (segments.empty()) throw std::invalid_argument("Cannot get random point on empty segment list");
  float total = 0;
  for (const Line2& segment : segments) total += segment.Length();

  const float along = total * rnd.Value();
  float before = 0;
  for (const Line2& segment : segments) {
    const float length = segment.Length();
    if (along < before + length) return segment.From + segment.Vector().Normalized() * (along - before);
    before += length;
  }
  return segments.front().From;
}

}  // namespace kelpo
