#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

struct DropPositionGenerator {
  // Returns `count` positions in rings around `startPosition`, which is also their average.
  static std::vector<Vector2> Generate(int count, Vector2 startPosition, float dropRadius);
};

}  // namespace kelpo
