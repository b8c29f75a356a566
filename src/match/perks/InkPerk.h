#pragma once

#include "match/perks/PerkBase.h"

namespace kelpo {

// Makes other players walk in the opposite direction.
class InkPerk final : public PerkBase {
 public:
  void Apply(Player& applier, Vector2 target) override;
};

}  // namespace kelpo
