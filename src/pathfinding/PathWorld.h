#pragma once

#include <deque>
#include <memory>
#include <vector>

#include "foundation/DebugDrawer.h"
#include "foundation/Polygon.h"
#include "pathfinding/GridController.h"
#include "pathfinding/PathAgent.h"

namespace kelpo {

// What stands in the way, in world coordinates.
struct PathObstacle {
  std::vector<Vector2> Points;
};

// A fixed grid over the rectangle of a level: its obstacles block cells, and its agents find ways around
// them.
class PathWorld final : public IDebugDrawable {
 public:
  static constexpr int PathWorldWidth = 260;
  static constexpr int PathWorldHeight = 260;

  explicit PathWorld(const Rect& rect);
  PathWorld(const PathWorld&) = delete;
  PathWorld& operator=(const PathWorld&) = delete;

  // Agents live until they are removed, obstacles as long as the world.
  PathAgent* CreateAgent(Vector2 position);
  void RemoveAgent(PathAgent* agent);
  PathObstacle* CreateObstacle(const Polygon& polygon);
  void RemoveObstacle(const PathObstacle* obstacle) { InvalidateObstacle(*obstacle, false, false); }

  // Obstacles that come and go. They leave the cells of the static ones alone.
  void AddDynamicObstacle(const PathObstacle& obstacle) { InvalidateObstacle(obstacle, true, true); }
  void RemoveDynamicObstacle(const PathObstacle& obstacle) { InvalidateObstacle(obstacle, false, true); }

  // The cells from the goal back to the start. Where one of the two is blocked, a free cell near it is taken.
  void UpdatePath(Vector2 from, Vector2 to, std::vector<Vector2Int>& path);

  bool IsFree(Vector2 point) const;                       // inside, and nothing stands there
  Vector2Int GetSquaredVecInternal(Vector2 point) const;  // the cell of a point
  Vector2Int GetSquaredVec(Vector2 point) const;          // or a free one near it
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
