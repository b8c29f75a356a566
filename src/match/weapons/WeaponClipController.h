#pragma once

#include <functional>

namespace kelpo {

// The clip of a weapon: every shot takes one of its cells, and they fill again one after another. Counted in
// frames, and kept only where shots are decided. It is updated once a frame, also while its weapon isn't in
// use.
class WeaponClipController {
 public:
  WeaponClipController(int cellCount, int cellRecoverTimeMs);

  std::function<void()> RecoverStarted;  // of each cell

  void Update();
  // Takes a cell, if one is full; nothing fills during the pause that follows.
  bool UseCell(float pauseSeconds);
  void Reset();

  int CellCount() const { return _cellCount; }
  int FullCellsCount() const { return _fullCells; }
  float FilledCellsCount() const;  // with the part of the one that fills
  bool IsRecoverInProgress() const { return _fullCells < _cellCount && _pause == 0; }

 private:
  void StartCellRecovering();

  int _cellCount;
  int _recoverFrames;  // that a cell takes
  int _fullCells;
  int _recovered = 0;  // frames of the cell that fills
  int _pause = 0;      // frames
};

}  // namespace kelpo
