#pragma once

#include <vector>

#include "pathfinding/CostQueue.h"
#include "pathfinding/GridController.h"

namespace kelpo {

// Finds paths on grids of one size. Each step of a path leads left, right, up or down, never diagonally. The
// search strongly prefers cells near the goal, so the path may not be the shortest one.
class Pathfinder {
 public:
  explicit Pathfinder(const GridController& sample) : _nodes(sample.IndexCount()) {}

  // Fills `path` with the cells from the goal back to the start. If the goal can't be reached, this is the
  // path to the last cell that was visited. If start or goal are outside of the grid, it is empty.
  void UpdatePath(const GridController& grid, Vector2Int from, Vector2Int to, std::vector<Vector2Int>& path);

 private:
  static constexpr int Visited = -1;
  struct Node {
    int Cost;  // steps from the start; Visited after the search was there
    int Parent;
    unsigned OpenedIn = 0;  // the last search that reached it
  };

  int Search(const GridController& grid, int start, int goal);
  void Open(int index, int parent, int cost, int estimate);

  std::vector<Node> _nodes;
  unsigned _search = 0;
  CostQueue _open;  // the cells to visit next
};

}  // namespace kelpo
