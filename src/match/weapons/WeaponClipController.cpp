#include "match/weapons/WeaponClipController.h"

#include "definitions/Configuration.h"
#include "foundation/Mathf.h"

namespace kelpo {
namespace {

float ExactFrames(float ms) { return ms / float(GlobalConfiguration::Shared().FpsDelta()); }

}  // namespace

WeaponClipController::WeaponClipController(int cellCount, int cellRecoverTimeMs)
    : _cellCount(cellCount),
      _recoverFrames(Mathf::Max(1, Mathf::RoundToInt(ExactFrames(float(cellRecoverTimeMs))))),
      _fullCells(cellCount) {}

void WeaponClipController::Update() {
  if (_fullCells == _cellCount) return;
  if (_pause > 0) {
    --_pause;
    return;
  }
  if (++_recovered < _recoverFrames) return;
  ++_fullCells;
  _recovered = 0;
  if (_fullCells < _cellCount) StartCellRecovering();
}

bool WeaponClipController::UseCell(float pauseSeconds) {
  if (_fullCells < 1) return false;
  _pause = Mathf::CeilToInt(ExactFrames(pauseSeconds * 1000));
  // A cell that is already refilling keeps its progress.
  if (_fullCells-- == _cellCount) StartCellRecovering();
  return true;
}

void WeaponClipController::Reset() {
  _fullCells = _cellCount;
  _recovered = _pause = 0;
}

float WeaponClipController::FilledCellsCount() const {
  return float(_fullCells) + float(_recovered) / float(_recoverFrames);
}

void WeaponClipController::StartCellRecovering() {
  if (RecoverStarted) RecoverStarted();
}

}  // namespace kelpo
