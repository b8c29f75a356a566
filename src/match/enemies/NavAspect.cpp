#include "match/enemies/NavAspect.h"

#include <stdexcept>
#include <utility>

#include "pathfinding/PathWorld.h"

namespace kelpo {

void NavAspect::InitializeDynamic(Vector2 position) { PathAgent = PathWorld->CreateAgent(position); }

void NavAspect::InitializeStatic(const Polygon& polygon, Vector2 position) {
  PathObstacle = PathWorld->CreateObstacle(polygon.Transform(position));
}

void NavAspect::Dispose() {
  if (PathAgent != nullptr) PathWorld->RemoveAgent(std::exchange(PathAgent, nullptr));
  if (PathObstacle != nullptr) PathWorld->RemoveObstacle(std::exchange(PathObstacle, nullptr));
}

void NavAspect::AddDynamicObstacleToPathFinding() { throw std::logic_error("check this, maybe not working"); }

void NavAspect::RemoveDynamicObstacleFromPathFinding() {
  throw std::logic_error("check this, maybe not working");
}

}  // namespace kelpo
