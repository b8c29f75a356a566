#pragma once

#include <cstdint>

#include "protocol/Record.h"

namespace kelpo {

// What a new player has equipped; 0 leaves a slot empty.
struct InitialSlots {
  std::int32_t Skin = 0;
  std::int32_t Backpack = 0;
  std::int32_t WeaponStandard = 0;
  std::int32_t WeaponUltimate = 0;
  List<std::int32_t> Perks = Empty;

  RECORD(InitialSlots, "Game.Common.StaticData.Models.Inventory", Skin, Backpack, WeaponStandard,
         WeaponUltimate, Perks)
};

// What a new player owns.
struct InitialInventoryDef {
  List<std::int32_t> InventoryItemIds = Empty;
  Optional<kelpo::InitialSlots> InitialSlots;

  RECORD(InitialInventoryDef, "Game.Common.StaticData.Models.Inventory", InventoryItemIds, InitialSlots)
};

}  // namespace kelpo
