#include "pathfinding/Pathfinder.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

constexpr Vector2Int Neighbours[] = {Vector2Int::Down, Vector2Int::Right, Vector2Int::Up, Vector2Int::Left};

// Finds the path that Search would find if nothing was in the way, but many times faster: each step leads to
// the neighbour that is nearest to the goal, or to the last one of equals. Returns false at the first blocked
// cell. Here, `path` begins at the start.
bool WalkDirectly(const GridController& grid, Vector2Int from, Vector2Int to, std::vector<Vector2Int>& path) {
  path.push_back(from);
  while (path.back() != to) {
    const Vector2Int toGoal = path.back() - to;
    Vector2Int next = toGoal;
    for (const Vector2Int step : Neighbours) {
      if ((toGoal + step).SqrMagnitude() <= next.SqrMagnitude()) next = toGoal + step;
    }
    path.push_back(to + next);
    if (grid.IsTileBlocked(path.back())) return false;
  }
  return true;
}

}  // namespace

void Pathfinder::UpdatePath(const GridController& grid, Vector2Int from, Vector2Int to,
                            std::vector<Vector2Int>& path) {
  path.clear();
  if (!grid.IsInside(from) || !grid.IsInside(to)) {
    Warn(LogOf<Pathfinder>(), [&] {
      return fmt::format("Index was outside from map: fromIndex: {}, toIndex: {}, gridTilesLength: {}",
                         from.ToString(), to.ToString(), grid.Size().x * grid.Size().y);
    });
    return;
  }
  if (WalkDirectly(grid, from, to, path)) {
    std::ranges::reverse(path);
    return;
  }
  path.clear();
  const int start = grid.TilePosToIndex(from);
  for (int index = Search(grid, start, grid.TilePosToIndex(to)); index != start;
       index = _nodes[index].Parent) {
    path.push_back(grid.IndexToTilePos(index));
  }
  path.push_back(from);
}

// Returns the goal or, if there is no path to it, the last cell that was visited.
int Pathfinder::Search(const GridController& grid, int start, int goal) {
  const Vector2Int goalCell = grid.IndexToTilePos(goal);
  ++_search;
  _open.Clear();
  Open(start, start, 0, 0);

  int current = start;
  while (!_open.IsEmpty()) {
    const int index = _open.TakeLowest();
    if (_nodes[index].Cost == Visited) continue;  // before, on a shorter path
    current = index;
    if (current == goal) break;

    const int cost = std::exchange(_nodes[current].Cost, Visited) + 1;
    const Vector2Int toGoal = grid.IndexToTilePos(current) - goalCell;
    for (const Vector2Int step : Neighbours) {
      const int next = current + step.x + step.y * grid.RowStep();
      const Node& node = _nodes[next];
      if (!grid.IsBlocked(next) && (node.OpenedIn != _search || cost < node.Cost))
        Open(next, current, cost, (toGoal + step).SqrMagnitude());
    }
  }
  return current;
}

void Pathfinder::Open(int index, int parent, int cost, int estimate) {
  _nodes[index].Cost = cost;
  _nodes[index].Parent = parent;
  _nodes[index].OpenedIn = _search;
  _open.Push(cost + estimate, index);
}

}  // namespace kelpo
