#include "pathfinding/GridController.h"

namespace kelpo {

GridController::GridController(int sizeX, int sizeY)
    : _sizeX(sizeX), _sizeY(sizeY), _isBlocked((sizeX + 2) * (sizeY + 2), true) {
  for (int y = 0; y < sizeY; ++y) {
    for (int x = 0; x < sizeX; ++x) SetTileBlocked({x, y}, false);
  }
}

}  // namespace kelpo
