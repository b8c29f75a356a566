#pragma once

#include <memory>

#include "protocol/UserProfileEntry.h"

namespace kelpo {

struct BackPackDef;
struct PlayerDef;
struct SkinDef;
struct WeaponDef;

// What a player looks like: all that his figure is made of.
struct PlayerDescriptor {
  const kelpo::PlayerDef* PlayerDef;
  const WeaponDef* StandardWeaponDef;
  const WeaponDef* UltimateWeaponDef;
  const kelpo::BackPackDef* BackPackDef;
  const kelpo::SkinDef* SkinDef;

  // Of who wears this. Null when a part of it is missing: there is no figure then.
  static std::shared_ptr<const PlayerDescriptor> FromInventorySlot(const InventorySlotEntry& inventory);
};

}  // namespace kelpo
