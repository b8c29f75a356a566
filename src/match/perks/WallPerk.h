#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Raises a wall.
class WallPerk final : public PerkBase {
 public:
  void Apply(Player& applier, Vector2 target) override;
};

}  // namespace kelpo
