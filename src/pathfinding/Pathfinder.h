#pragma once

#include <vector>

#include "pathfinding/CostQueue.h"
#include "pathfinding/GridController.h"

namespace kelpo {

// Finds ways over a grid, step by step to one of four neighbours. It makes straight for the goal, so the way
// need not be the shortest.
class Pathfinder {
 public:
  explicit Pathfinder(const GridController& grid)
      : _grid(grid), _nodes(grid.IndexCount()), _open(grid.IndexCount() + grid.Size().SqrMagnitude()) {}

  // Fills `path` from the goal back to the start. A goal that can't be reached gives the way to the last cell
  // that was looked at; a start or goal outside of the grid gives none.
  void UpdatePath(Vector2Int from, Vector2Int to, std::vector<Vector2Int>& path);

 private:
  struct Node {
    int Cost;  // steps from the start
    int Parent;
    unsigned OpenedIn = 0;  // the last search that reached it
    unsigned ClosedIn = 0;  // the last search that left it behind
  };

  int Search(int start, int goal);
  void Open(int index, int parent, int cost, int estimate);

  const GridController& _grid;
  std::vector<Node> _nodes;
  unsigned _search = 0;
  CostQueue _open;  // what is still to be looked at
};

}  // namespace kelpo
