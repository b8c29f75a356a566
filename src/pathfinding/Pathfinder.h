#pragma once

#include <vector>

#include "pathfinding/CostQueue.h"
#include "pathfinding/GridController.h"

namespace kelpo {

// Finds ways over grids of one size, step by step to one of four neighbours. It makes straight for the goal,
// so the way need not be the shortest.
class Pathfinder {
 public:
  explicit Pathfinder(const GridController& sample)
      : _nodes(sample.IndexCount()), _open(sample.IndexCount() + sample.Size().SqrMagnitude()) {}

  // Fills `path` from the goal back to the start. A goal that can't be reached gives the way to the last cell
  // that was looked at; a start or goal outside of the grid gives none.
  void UpdatePath(const GridController& grid, Vector2Int from, Vector2Int to, std::vector<Vector2Int>& path);

 private:
  struct Node {
    int Cost;  // steps from the start
    int Parent;
    unsigned OpenedIn = 0;  // the last search that reached it
    unsigned ClosedIn = 0;  // the last search that left it behind
  };

  int Search(const GridController& grid, int start, int goal);
  void Open(int index, int parent, int cost, int estimate);

  std::vector<Node> _nodes;
  unsigned _search = 0;
  CostQueue _open;  // what is still to be looked at
};

}  // namespace kelpo
