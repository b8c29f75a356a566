#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Draws enemies to another player.
class BaitPerk final : public PerkBase {
 public:
  void Apply(Player& applier, Vector2 target) override;
};

}  // namespace kelpo
