#include "pathfinding/PathWorld.h"

#include <algorithm>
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

// Returns the cells of a row at which the inside of a polygon begins, ends, begins again and so on.
std::vector<int> FindEdges(float y, const std::vector<Vector2Int>& corners) {
  std::vector<int> edges;
  Vector2 previous = corners.back();
  for (const Vector2 corner : corners) {
    if ((corner.y > y) != (previous.y > y)) {
      const float x = (previous.x - corner.x) * (y - corner.y) / (previous.y - corner.y) + corner.x;
      edges.push_back(Mathf::CeilToInt(x));
    }
    previous = corner;
  }
  std::ranges::sort(edges);
  return edges;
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

  const auto [lowest, highest] = std::ranges::minmax(corners, {}, &Vector2Int::y);
  const Vector2Int end = _gridController.Size();
  for (int y = std::max(lowest.y, 0); y <= std::min(highest.y, end.y - 1); ++y) {
    const int row = _gridController.TilePosToIndex({0, y});
    const std::vector<int> edges = FindEdges(float(y), corners);
    for (std::size_t i = 0; i < edges.size(); i += 2) {
      for (int x = std::max(edges[i], 0); x < std::min(edges[i + 1], end.x); ++x) {
        if (_gridController.IsBlocked(row + x) == isAdd) continue;
        auto isStatic = _staticTiles[row + x];
        if (isDynamic && isStatic) continue;
        if (!isDynamic) isStatic = isAdd;
        _gridController.SetBlocked(row + x, isAdd);
      }
    }
  }
}

void PathWorld::Draw(IDebugDrawer& drawer) {
  for (const auto& agent : _agents) agent->Draw(drawer);
}

}  // namespace kelpo
