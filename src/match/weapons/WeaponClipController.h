#pragma once

#include <functional>

namespace kelpo {

// The clip of a weapon. Every shot empties one of its cells, and the cells refill one after another. Update
// must be called once per frame, even while the player isn't using the weapon.
class WeaponClipController {
 public:
  WeaponClipController(int cellCount, int cellRecoverTimeMs);

  std::function<void()> RecoverStarted;  // called for every cell that starts to refill

  void Update();
  // Empties a full cell. Returns false if there is none. No cell refills during the pause after that.
  bool UseCell(float pauseSeconds);
  void Reset();

  int CellCount() const { return _cellCount; }
  int FullCellsCount() const { return _fullCells; }
  float FilledCellsCount() const;  // includes the filled part of the cell that is refilling
  bool IsRecoverInProgress() const { return _fullCells < _cellCount && _pause == 0; }

 private:
  void StartCellRecovering();

  int _cellCount;
  int _recoverFrames;  // time to refill one cell
  int _fullCells;
  int _recovered = 0;  // frames since the current cell started to refill
  int _pause = 0;      // frames
};

}  // namespace kelpo
