#include "match/weapons/BaseWeapon.h"

#include "definitions/BaseDataFacade.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/WeaponClipController.h"

namespace kelpo {

BaseWeapon::BaseWeapon() = default;
BaseWeapon::~BaseWeapon() = default;

const struct WeaponDef& BaseWeapon::WeaponDef() const {
  return BaseDataFacade::Instance().WeaponDefs[WeaponDefId];
}

bool BaseWeapon::CanShoot() const {
  return !IsEmpty() && (ClipController == nullptr || ClipController->FullCellsCount() > 0);
}

bool BaseWeapon::IsCurrent() const { return Player != nullptr && Player->CurrentWeapon() == this; }

bool BaseWeapon::IsBlowPutOff() const {
  return IsPerformingLongAttack && WeaponDef().DelayBeforeShoot >= 1 && !IsCurrent();
}

void BaseWeapon::InitClip() {
  if (ClipCells() >= 1)
    ClipController = std::make_unique<WeaponClipController>(ClipCells(), ClipCellRecoverDelay());
}

void BaseWeapon::Reset(UpdateSide) {
  if (ClipController != nullptr) ClipController->Reset();
}

void BaseWeapon::PrepareInput() {
  Input& input = *Profile->Input;
  input.ShootWasMade = false;
  if (Player->IsAutoAiming() && !Player->IsManualAiming() && !IsPerformingLongAttack && !CanShoot())
    input.DirectionAxis = Player->InputWalkAxis();
}

bool BaseWeapon::IsShotMade(UpdateSide side) {
  Input& input = *Profile->Input;
  if (side == UpdateSide::Server && !input.ShootWasMade) return false;
  const bool isMade = ClipController == nullptr || ClipController->UseCell(float(ShootDelay()) / 1000);
  if (IncludesClient(side)) input.ShootWasMade = isMade;
  return isMade;
}

bool BaseWeapon::IsPredictedHere(std::string_view property) const {
  const bool isUsageState = property == "IsAimingOnTap" || property == "IsAimDelayInProgress" ||
                            property == "IsPerformingLongAttack" || property == "CooldownDelay";
  return isUsageState && Profile != nullptr && Profile->IsCurrent();
}

}  // namespace kelpo
