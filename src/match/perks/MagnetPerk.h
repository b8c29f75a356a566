#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Places a magnet.
class MagnetPerk final : public PerkBase {
 public:
  void Apply(Player& applier, Vector2 target) override;
};

}  // namespace kelpo
