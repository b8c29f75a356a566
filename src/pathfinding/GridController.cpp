#include "pathfinding/GridController.h"

namespace kelpo {

GridController::GridController(int sizeX, int sizeY)
    : _sizeX(sizeX), _sizeY(sizeY), _blocked(IndexCount() / 64 + 1) {
  for (int x = 0; x < RowStep(); ++x) {
    SetBlocked(x, true);
    SetBlocked(IndexCount() - 1 - x, true);
  }
  for (int row = 0; row < IndexCount(); row += RowStep()) {
    SetBlocked(row, true);
    SetBlocked(row + sizeX + 1, true);
  }
}

}  // namespace kelpo
