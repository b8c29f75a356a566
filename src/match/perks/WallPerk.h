#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Raises a wall.
class WallPerk final : public PerkBase {};

}  // namespace kelpo
