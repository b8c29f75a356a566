#include "match/level/DropPositionGenerator.h"

namespace kelpo {

std::vector<Vector2> DropPositionGenerator::Generate(int count, Vector2 startPosition, float dropRadius) {
  std::vector<Vector2> positions;
  const auto isFull = [&] { return int(positions.size()) >= count; };
  if (!isFull()) positions.push_back(startPosition);
  for (int ring = 1; !isFull(); ++ring) {
    // Along the six sides of the ring.
    Vector2 position = startPosition + Vector2::Right * (2 * dropRadius * float(ring));
    Vector2 direction = Vector2::Rotate(Vector2::Right, 120);
    for (int i = 1; i <= 6 * ring && !isFull(); ++i) {
      positions.push_back(position);
      position += direction * (2 * dropRadius);
      if (i % ring == 0) direction = Vector2::Rotate(direction, 60);
    }
  }

  Vector2 middle;
  for (const Vector2 position : positions) middle += position / float(count);
  for (Vector2& position : positions) position += startPosition - middle;
  return positions;
}

}  // namespace kelpo
