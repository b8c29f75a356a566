#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

struct ItemLevelRequirements {
  std::int32_t CardsAmount = 0;
  std::int32_t KelposAmount = 0;

  RECORD(ItemLevelRequirements, "Game.Common.StaticData.Models.Inventory", CardsAmount, KelposAmount)
};

// What the upgrades of an item cost. Levels[L + 1] is the price of the upgrade from level L to L + 1; the
// last index is the highest level.
struct ItemUpgradeDef : BaseDef {
  List<ItemLevelRequirements> Levels;

  RECORD(ItemUpgradeDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Levels)
};

}  // namespace kelpo
