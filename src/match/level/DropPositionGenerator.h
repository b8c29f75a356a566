#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

struct DropPositionGenerator {
  // Places for so many things in rings around a point, which is their middle.
  static std::vector<Vector2> Generate(int count, Vector2 startPosition, float dropRadius);
};

}  // namespace kelpo
