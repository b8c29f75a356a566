#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Puts up a magnet.
class MagnetPerk final : public PerkBase {};

}  // namespace kelpo
