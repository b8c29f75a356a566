#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

class PathAgent;
class PathWorld;
class Polygon;
struct PathObstacle;

// An actor's part in pathfinding: either an agent that walks, or an obstacle.
class NavAspect final : public Entity, public ISubEntity {
 public:
  Service<class PathWorld> PathWorld{this, "PathWorld"};

  class PathAgent* PathAgent = nullptr;
  struct PathObstacle* PathObstacle = nullptr;

  void InitializeDynamic(Vector2 position);
  void InitializeStatic(const Polygon& polygon, Vector2 position);
  void Dispose();

  // Not supported: both throw.
  [[noreturn]] void AddDynamicObstacleToPathFinding();
  [[noreturn]] void RemoveDynamicObstacleFromPathFinding();
};

}  // namespace kelpo
