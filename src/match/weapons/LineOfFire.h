#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

class Enemy;
class QuibWorld;

// What stands in the way of a beam.
struct LineOfFire {
  LineOfFire(QuibWorld& world, Vector2 from, Vector2 to);

  bool HasObstacle = false;     // at either side of the enemies
  std::vector<Enemy*> Enemies;  // who can be hit, the nearest first
};

}  // namespace kelpo
