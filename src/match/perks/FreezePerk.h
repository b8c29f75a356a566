#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Freezes players and enemies around a point, and leaves a puddle.
class FreezePerk final : public PerkBase {
 public:
  void Apply(Player& applier, Vector2 target) override;
};

}  // namespace kelpo
