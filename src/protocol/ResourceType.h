#pragma once

#include "protocol/Record.h"

namespace kelpo {

// What players earn, and pay with.
ENUMERATION(ResourceType, "Brantix.Common.StaticData.Models", Undefined = 0, Kelpos = 1, BattlePoints = 2,
            Experience = 3, Rating = 4, GoldKelpos = 5, BattlePointsBP = 101)

}  // namespace kelpo
