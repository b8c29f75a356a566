#pragma once

#include <vector>

#include "foundation/Vector2Int.h"

namespace kelpo {

// Which cells of a level can be walked on. A frame of blocked cells surrounds them, so that a walk from cell
// to cell never has to ask where the grid ends.
class GridController {
 public:
  GridController(int sizeX, int sizeY);

  Vector2Int Size() const { return {_sizeX, _sizeY}; }
  bool IsInside(Vector2Int cell) const {
    return cell.x >= 0 && cell.x < _sizeX && cell.y >= 0 && cell.y < _sizeY;
  }
  bool IsTileBlocked(Vector2Int cell) const { return IsInside(cell) && IsBlocked(TilePosToIndex(cell)); }
  void SetTileBlocked(Vector2Int cell, bool isBlocked) {
    if (IsInside(cell)) _isBlocked[TilePosToIndex(cell)] = isBlocked;
  }

  // For those who walk: the neighbours of a cell stand one and RowStep before and behind it.
  int IndexCount() const { return static_cast<int>(_isBlocked.size()); }
  int RowStep() const { return _sizeX + 2; }
  int TilePosToIndex(Vector2Int cell) const { return (cell.y + 1) * RowStep() + cell.x + 1; }
  Vector2Int IndexToTilePos(int index) const { return {index % RowStep() - 1, index / RowStep() - 1}; }
  bool IsBlocked(int index) const { return _isBlocked[index] != 0; }

 private:
  int _sizeX;
  int _sizeY;
  std::vector<unsigned char> _isBlocked;
};

}  // namespace kelpo
