#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

class PathAgent;
class PathWorld;
class Polygon;
struct PathObstacle;

// How an actor takes part in path finding: it walks, or it stands in the way.
class NavAspect final : public Entity, public ISubEntity {
 public:
  Service<class PathWorld> PathWorld{this, "PathWorld"};

  class PathAgent* PathAgent = nullptr;
  struct PathObstacle* PathObstacle = nullptr;

  void InitializeDynamic(Vector2 position);
  void InitializeStatic(const Polygon& polygon, Vector2 position);
  void Dispose();

  // Nothing that comes and goes is an obstacle.
  [[noreturn]] void AddDynamicObstacleToPathFinding();
  [[noreturn]] void RemoveDynamicObstacleFromPathFinding();
};

}  // namespace kelpo
