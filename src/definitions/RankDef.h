#pragma once

#include <cstdint>

#include "protocol/Record.h"

namespace kelpo {

// One entry of the table of player levels. Entry L + 1 is the experience that a player of level L needs for
// the next level. The highest level has one, too, so there are two more entries than levels.
struct RankDef {
  std::int32_t Exp = 0;

  RECORD(RankDef, "Brantix.Common.StaticData.Models", Exp)
};

// The reward for a rank: a stuff and its amount. Unused.
struct RankReward {
  std::int32_t StuffId = 0;
  std::int32_t Amount = 0;
};

}  // namespace kelpo
