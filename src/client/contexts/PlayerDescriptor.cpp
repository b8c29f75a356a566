#include "client/contexts/PlayerDescriptor.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/PlayerDef.h"
#include "match/players/Profile.h"

namespace kelpo {

std::shared_ptr<const PlayerDescriptor> PlayerDescriptor::FromInventorySlot(
    const InventorySlotEntry& inventory) {
  const BaseDataFacade& defs = BaseDataFacade::Instance();
  const WeaponDef* standard = defs.WeaponDefs.Find(inventory.WeaponStandard);
  const WeaponDef* ultimate = defs.WeaponDefs.Find(inventory.WeaponUltimate);
  const auto* backpack = defs.BackPackDefs.Find(inventory.Backpack);
  const auto* skin = defs.SkinDefs.Find(inventory.Skin);
  if (standard == nullptr || ultimate == nullptr || backpack == nullptr || skin == nullptr) return nullptr;
  return std::make_shared<PlayerDescriptor>(
      PlayerDescriptor{&*defs.PlayerDef, standard, ultimate, backpack, skin});
}

PlayerDescriptor PlayerDescriptor::Of(const Profile& profile) {
  return {&*BaseDataFacade::Instance().PlayerDef, profile.StandardWeaponDef, profile.UltimateWeaponDef,
          profile.BackPackDef, &profile.SkinDef()};
}

}  // namespace kelpo
