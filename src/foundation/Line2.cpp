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
  // True if the ends of the segment are on different sides of the line, or on the line.
  const auto separates = [](const Line2& line, const Line2& segment) {
    const auto sideOf = [&](Vector2 end) { return Vector2Extention::Cross(line.Vector(), end - line.From); };
    return sideOf(segment.From) * sideOf(segment.To) <= 0;
  };
  return separates(*this, other) && separates(other, *this) ? LineIntersection(other) : std::nullopt;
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
  return segments.front().From;  // all lengths are 0, or rounding led beyond the last end
}

}  // namespace kelpo
