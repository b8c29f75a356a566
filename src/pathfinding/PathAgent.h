#pragma once

#include <vector>

#include "foundation/DebugDrawer.h"
#include "foundation/Vector2Int.h"

namespace kelpo {

class PathWorld;

// Finds a path to a destination, and returns the velocity that follows it.
class PathAgent final : public IDebugDrawable {
 public:
  float Speed = 3.5f;
  // Update heads for the first point of the path that is at least this far away. The next point can be closer
  // than an agent moves in a tick: if it headed for that one, it would sway.
  float LookAhead = 0;

  PathAgent(PathWorld& world, Vector2 position) : _world(world), _position(position), _primeGoal(position) {}

  // Finds a path from the position of the last Update to the goal.
  void SetDestination(Vector2 goal);
  Vector2 PrimeGoal() const { return _primeGoal; }  // the last destination

  // Returns the velocity at this position; zero at the end of the path.
  Vector2 Update(Vector2 currentPosition);

  void Draw(IDebugDrawer& drawer) override;

 private:
  // Smooths the path: replaces each point but the first and the last by the mean of those around it.
  static void NoiseReduction(std::vector<Vector2>& path, int severity);

  PathWorld& _world;
  Vector2 _position;
  Vector2 _primeGoal;
  std::vector<Vector2> _activePath;  // from the goal back to the start
};

}  // namespace kelpo
