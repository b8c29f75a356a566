#pragma once

#include <vector>

#include "foundation/DebugDrawer.h"
#include "foundation/Vector2Int.h"

namespace kelpo {

class PathWorld;

// Someone who walks: it finds a way to its destination and tells the velocity to follow it.
class PathAgent final : public IDebugDrawable {
 public:
  float Speed = 3.5f;

  PathAgent(PathWorld& world, Vector2 position) : _world(world), _position(position), _primeGoal(position) {}

  // The way starts where the last Update was.
  void SetDestination(Vector2 goal);
  Vector2 PrimeGoal() const { return _primeGoal; }  // the last destination

  // The velocity from here; zero at the end of the way.
  Vector2 Update(Vector2 currentPosition);

  void Draw(IDebugDrawer& drawer) override;

 private:
  // Replaces each point but the first and the last by the mean of those around it.
  static void NoiseReduction(std::vector<Vector2>& path, int severity);

  PathWorld& _world;
  Vector2 _position;
  Vector2 _primeGoal;
  std::vector<Vector2> _activePath;  // from the goal back
  std::vector<Vector2Int> _rawPath;
};

}  // namespace kelpo
