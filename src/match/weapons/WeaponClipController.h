#pragma once

namespace kelpo {

// The clip of a weapon: every shot takes one of its cells, and they fill again one after another. Counted in
// frames, and kept only where shots are decided. It is updated once a frame, also while its weapon isn't in
// use.
class WeaponClipController {
 public:
  WeaponClipController(int cellCount, int cellRecoverTimeMs);

  void Update();
  // Takes a cell, if one is full; nothing fills during the pause that follows.
  bool UseCell(float pauseSeconds);
  void Reset();

  int CellCount() const { return _cellCount; }
  int FullCellsCount() const { return _fullCells; }

 private:
  int _cellCount;
  int _fullCells;
};

}  // namespace kelpo
