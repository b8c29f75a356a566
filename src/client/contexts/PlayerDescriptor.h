#pragma once

#include <memory>

#include "foundation/Link.h"
#include "protocol/UserProfileEntry.h"

namespace kelpo {

struct BackPackDef;
struct PlayerDef;
struct SkinDef;
struct WeaponDef;

// What a player looks like: all that his figure is made of.
struct PlayerDescriptor {
  const kelpo::PlayerDef* PlayerDef;
  // What a server left out is noticed by who follows it.
  Link<const WeaponDef> StandardWeaponDef;
  Link<const WeaponDef> UltimateWeaponDef;
  Link<const kelpo::BackPackDef> BackPackDef;
  const kelpo::SkinDef* SkinDef;

  // Of who wears this. Null when a part of it is missing: there is no figure then.
  static std::shared_ptr<const PlayerDescriptor> FromInventorySlot(const InventorySlotEntry& inventory);
};

}  // namespace kelpo
