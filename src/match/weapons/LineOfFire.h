#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

class Enemy;
class QuibWorld;

// The enemies and obstacles on a line.
struct LineOfFire {
  LineOfFire(QuibWorld& world, Vector2 from, Vector2 to);

  bool HasObstacle = false;     // before or behind the enemies
  std::vector<Enemy*> Enemies;  // those that can be hit, the nearest first
};

}  // namespace kelpo
