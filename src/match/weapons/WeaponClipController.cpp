#include "match/weapons/WeaponClipController.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("WeaponClipController isn't built yet"); }

}  // namespace

WeaponClipController::WeaponClipController(int cellCount, int)
    : _cellCount(cellCount), _fullCells(cellCount) {}
void WeaponClipController::Update() { NotBuilt(); }
bool WeaponClipController::UseCell(float) { NotBuilt(); }
void WeaponClipController::Reset() { NotBuilt(); }

}  // namespace kelpo
