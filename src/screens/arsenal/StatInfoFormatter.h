#pragma once

#include <string>
#include <vector>

#include "definitions/BaseInventoryItemDef.h"

namespace kelpo {

// One thing that an item can do, as players read it.
struct StatInfo {
  DescriptiveInfo Info;
  std::string CurrentValue;  // may be a key, or have tags
  std::string NextValue;     // at the next level; empty when it stays the same

  friend bool operator==(const StatInfo&, const StatInfo&) = default;
};

// All that the arsenal tells of an item at this level, which counts from 0. Skins can do nothing.
std::vector<StatInfo> GetGameItemStatInfos(const BaseInventoryItemDef& def, int level, bool isLocked);

}  // namespace kelpo
