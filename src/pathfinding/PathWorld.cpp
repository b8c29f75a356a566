#include "pathfinding/PathWorld.h"

#include <cmath>

#include "pathfinding/Pathfinder.h"

namespace kelpo {
namespace {

constexpr Vector2 LastCell{PathWorld::PathWorldWidth - 1, PathWorld::PathWorldHeight - 1};
constexpr Vector2Int Steps[] = {Vector2Int::Left, Vector2Int::Right, Vector2Int::Up,
                                Vector2Int::Down, {-1, 1},           {1, 1},
                                {1, -1},          {-1, -1}};
constexpr float AgentRadius = 0.45f;  // obstacles are enlarged by it, so that agents don't touch them

int RoundAwayFromZero(float value) {
  return Mathf::ToInt(static_cast<float>(std::round(static_cast<double>(value))));
}

// Counts the edges to the right of the cell: an odd number means inside.
bool IsInPolygon(Vector2 point, const std::vector<Vector2Int>& corners) {
  bool isInside = false;
  Vector2 previous = corners.back();
  for (const Vector2 corner : corners) {
    if ((corner.y > point.y) != (previous.y > point.y) &&
        point.x < (previous.x - corner.x) * (point.y - corner.y) / (previous.y - corner.y) + corner.x) {
      isInside = !isInside;
    }
    previous = corner;
  }
  return isInside;
}

}  // namespace

PathWorld::PathWorld(const Rect& rect)
    : _field(rect),
      _cellSize(rect.Size() / LastCell),
      _gridController(PathWorldWidth, PathWorldHeight),
      _staticTiles(_gridController.IndexCount()) {}

PathAgent* PathWorld::CreateAgent(Vector2 position) {
  return _agents.emplace_back(std::make_unique<PathAgent>(*this, position)).get();
}

void PathWorld::RemoveAgent(PathAgent* agent) {
  std::erase_if(_agents, [agent](const auto& owned) { return owned.get() == agent; });
}

PathObstacle* PathWorld::CreateObstacle(const Polygon& polygon) {
  PathObstacle& obstacle = _obstacles.emplace_back(PathObstacle{polygon.Points});
  InvalidateObstacle(obstacle, true, false);
  return &obstacle;
}

void PathWorld::UpdatePath(Vector2 from, Vector2 to, std::vector<Vector2Int>& path) {
  // All worlds on a thread share one: it takes a megabyte, and is faster if it stays in the cache.
  thread_local Pathfinder pathfinder(_gridController);
  pathfinder.UpdatePath(_gridController, GetSquaredVec(from), GetSquaredVec(to), path);
}

bool PathWorld::IsFree(Vector2 point) const {
  const Vector2Int cell = GetSquaredVecInternal(point);
  return _gridController.IsInside(cell) && !_gridController.IsTileBlocked(cell);
}

Vector2Int PathWorld::GetSquaredVecInternal(Vector2 point) const {
  const Vector2 size = _field.Size();
  // This is -Min, except for the rounding. A simpler formula could put points into other cells.
  const Vector2 offset = size - (size + _field.Min());
  const Vector2 cell = (point + offset) / size * LastCell;
  return {RoundAwayFromZero(cell.x), RoundAwayFromZero(cell.y)};
}

Vector2Int PathWorld::GetSquaredVec(Vector2 point) const {
  const Vector2Int cell = GetSquaredVecInternal(point);
  return _gridController.IsTileBlocked(cell) ? ResolveBlocked(cell) : cell;
}

// The nearest free cell to the left, right, above, below or diagonally, as some corners can only be left
// diagonally. Returns the cell itself if there is none.
Vector2Int PathWorld::ResolveBlocked(Vector2Int cell) const {
  for (int distance = 1; distance < PathWorldWidth; ++distance) {
    for (const Vector2Int step : Steps) {
      const Vector2Int next = cell + step * distance;
      if (_gridController.IsInside(next) && !_gridController.IsTileBlocked(next)) return next;
    }
  }
  return cell;
}

Vector2 PathWorld::GetFormattedVec(Vector2Int cell) const { return _field.Min() + _cellSize * cell; }

void PathWorld::InvalidateObstacle(const PathObstacle& obstacle, bool isAdd, bool isDynamic) {
  std::vector<Vector2Int> corners;
  for (const Vector2 point : Polygon{obstacle.Points}.Inflate(AgentRadius).Points) {
    corners.push_back(GetSquaredVecInternal(point));
  }
  if (corners.empty()) return;

  Vector2Int min = corners.front();
  Vector2Int max = min;
  for (const Vector2Int corner : corners) {
    min = Vector2Int::Min(min, corner);
    max = Vector2Int::Max(max, corner);
  }
  min = Vector2Int::Max(min, Vector2Int::Zero);
  max = Vector2Int::Min(max, _gridController.Size() - Vector2Int::One);

  for (int x = min.x; x <= max.x; ++x) {
    for (int y = min.y; y <= max.y; ++y) {
      const Vector2Int cell{x, y};
      if (_gridController.IsTileBlocked(cell) == isAdd || !IsInPolygon(cell, corners)) continue;
      auto isStatic = _staticTiles[_gridController.TilePosToIndex(cell)];
      if (isDynamic && isStatic) continue;
      if (!isDynamic) isStatic = isAdd;
      _gridController.SetTileBlocked(cell, isAdd);
    }
  }
}

void PathWorld::Draw(IDebugDrawer& drawer) {
  for (const auto& agent : _agents) agent->Draw(drawer);
}

}  // namespace kelpo
