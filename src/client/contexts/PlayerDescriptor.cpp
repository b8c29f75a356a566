#include "client/contexts/PlayerDescriptor.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"

namespace kelpo {

std::shared_ptr<const PlayerDescriptor> PlayerDescriptor::FromInventorySlot(
    const InventorySlotEntry& inventory) {
  const BaseDataFacade& defs = BaseDataFacade::Instance();
  return std::make_shared<PlayerDescriptor>(
      PlayerDescriptor{&*defs.PlayerDef, &defs.WeaponDefs[inventory.WeaponStandard],
                       &defs.WeaponDefs[inventory.WeaponUltimate], &defs.BackPackDefs[inventory.Backpack],
                       &defs.SkinDefs[inventory.Skin]});
}

}  // namespace kelpo
