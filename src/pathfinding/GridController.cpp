#include "pathfinding/GridController.h"

namespace kelpo {

GridController::GridController(int sizeX, int sizeY)
    : _sizeX(sizeX), _sizeY(sizeY), _blocked(IndexCount() / 64 + 1, ~std::uint64_t{0}) {
  for (int y = 0; y < sizeY; ++y) {
    for (int x = 0; x < sizeX; ++x) SetTileBlocked({x, y}, false);
  }
}

}  // namespace kelpo
