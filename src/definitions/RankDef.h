#pragma once

#include <cstdint>

#include "protocol/Record.h"

namespace kelpo {

// One entry of the level table: a player of level L needs the experience at index L + 1, so the table goes
// two entries beyond the highest level.
struct RankDef {
  std::int32_t Exp = 0;

  RECORD(RankDef, "Brantix.Common.StaticData.Models", Exp)
};

// What a rank brings: so many of a stuff. No definition has one.
struct RankReward {
  std::int32_t StuffId = 0;
  std::int32_t Amount = 0;
};

}  // namespace kelpo
