#pragma once

#include <string>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// A stat of an item, as players see it.
struct StatInfo {
  DescriptiveInfo Info;
  std::string CurrentValue;  // may be the key of a text, or have formatting tags
  std::string NextValue;     // at the next level; empty when it stays the same

  friend bool operator==(const StatInfo&, const StatInfo&) = default;
};

// The stats that the arsenal shows of an item. `level` counts from 0. Skins have none.
std::vector<StatInfo> GetGameItemStatInfos(const BaseInventoryItemDef& def, int level, bool isLocked);

}  // namespace kelpo
