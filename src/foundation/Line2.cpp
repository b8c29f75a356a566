#include "foundation/Line2.h"

#include <stdexcept>

#include "foundation/Rnd.h"

namespace kelpo {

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
