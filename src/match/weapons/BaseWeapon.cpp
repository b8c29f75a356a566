#include "match/weapons/BaseWeapon.h"

#include "definitions/BaseDataFacade.h"
#include "match/players/Player.h"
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

void BaseWeapon::ResetClip() {
  if (ClipController != nullptr) ClipController->Reset();
}

}  // namespace kelpo
