#pragma once

#include <cstdint>
#include <vector>

#include "foundation/Vector2Int.h"

namespace kelpo {

// Stores which cells of a level are blocked. A border of blocked cells surrounds the grid, so that a search
// never needs to check where it ends.
class GridController {
 public:
  GridController(int sizeX, int sizeY);

  Vector2Int Size() const { return {_sizeX, _sizeY}; }
  bool IsInside(Vector2Int cell) const {
    return cell.x >= 0 && cell.x < _sizeX && cell.y >= 0 && cell.y < _sizeY;
  }
  bool IsTileBlocked(Vector2Int cell) const { return IsInside(cell) && IsBlocked(TilePosToIndex(cell)); }

  // For loops over many cells. A cell's neighbours are at index +- 1 and index +- RowStep.
  int IndexCount() const { return RowStep() * (_sizeY + 2); }
  int RowStep() const { return _sizeX + 2; }
  int TilePosToIndex(Vector2Int cell) const { return (cell.y + 1) * RowStep() + cell.x + 1; }
  Vector2Int IndexToTilePos(int index) const { return {index % RowStep() - 1, index / RowStep() - 1}; }
  bool IsBlocked(unsigned index) const { return (_blocked[index / 64] >> index % 64 & 1) != 0; }
  void SetBlocked(unsigned index, bool isBlocked) {
    const std::uint64_t bit = std::uint64_t{1} << index % 64;
    isBlocked ? _blocked[index / 64] |= bit : _blocked[index / 64] &= ~bit;
  }

 private:
  int _sizeX;
  int _sizeY;
  std::vector<std::uint64_t> _blocked;  // one bit for each cell, so that a search reads little memory
};

}  // namespace kelpo
