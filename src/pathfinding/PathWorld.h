#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "foundation/DebugDrawer.h"
#include "foundation/Polygon.h"
#include "pathfinding/GridController.h"
#include "pathfinding/PathAgent.h"

namespace kelpo {

// The outline of an obstacle, in world coordinates.
struct PathObstacle {
  std::vector<Vector2> Points;
};

// Pathfinding on a fixed grid over a level's rectangle. Obstacles block cells; agents find paths around them.
class PathWorld final : public IDebugDrawable {
 public:
  static constexpr int PathWorldWidth = 260;
  static constexpr int PathWorldHeight = 260;

  explicit PathWorld(const Rect& rect);
  PathWorld(const PathWorld&) = delete;
  PathWorld& operator=(const PathWorld&) = delete;

  // The world owns agents and obstacles. RemoveAgent deletes the agent; RemoveObstacle only unblocks cells.
  PathAgent* CreateAgent(Vector2 position);
  void RemoveAgent(PathAgent* agent);
  PathObstacle* CreateObstacle(const Polygon& polygon);
  void RemoveObstacle(const PathObstacle* obstacle) { InvalidateObstacle(*obstacle, false, false); }

  // Temporary obstacles, owned by the caller. They don't change cells that a static obstacle blocks.
  void AddDynamicObstacle(const PathObstacle& obstacle) { InvalidateObstacle(obstacle, true, true); }
  void RemoveDynamicObstacle(const PathObstacle& obstacle) { InvalidateObstacle(obstacle, false, true); }

  // Fills `path` with the cells from the goal back to the start. If one of the two is blocked, uses a free
  // cell near it.
  void UpdatePath(Vector2 from, Vector2 to, std::vector<Vector2Int>& path);

  bool IsFree(Vector2 point) const;                       // inside the grid, and not blocked
  Vector2Int GetSquaredVecInternal(Vector2 point) const;  // the cell of a point
  Vector2Int GetSquaredVec(Vector2 point) const;          // the same, or a free cell near it if it is blocked
  Vector2 GetFormattedVec(Vector2Int cell) const;         // the point of a cell

  void Draw(IDebugDrawer& drawer) override;

 private:
  Vector2Int ResolveBlocked(Vector2Int cell) const;
  void InvalidateObstacle(const PathObstacle& obstacle, bool isAdd, bool isDynamic);

  const Rect _field;
  const Vector2 _cellSize;
  GridController _gridController;
  std::vector<bool> _staticTiles;  // blocked by static obstacles
  std::vector<std::unique_ptr<PathAgent>> _agents;
  std::deque<PathObstacle> _obstacles;
};

}  // namespace kelpo
