#pragma once

#include "definitions/BaseDef.h"

namespace kelpo {

struct ItemLevelRequirements {
  std::int32_t CardsAmount = 0;
  std::int32_t KelposAmount = 0;

  RECORD(ItemLevelRequirements, "Game.Common.StaticData.Models.Inventory", CardsAmount, KelposAmount)
};

// The entry at index L + 1 tells what raises an item from level L; the last index is the highest level.
struct ItemUpgradeDef : BaseDef {
  List<ItemLevelRequirements> Levels;

  RECORD(ItemUpgradeDef, "Game.Common.StaticData.Models.Inventory", Id, Name, Levels)
};

}  // namespace kelpo
