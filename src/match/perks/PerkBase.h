#pragma once

#include "match/Timer.h"

namespace kelpo {

// What a player can cast at a point of the arena, again and again.
class PerkBase : public Entity {
 public:
  Property<int> PerkDefId{this, "PerkDefId", Replicated};
  Property<int> PerkLevel{this, "PerkLevel", Replicated};
  Property<Timer*> CooldownTimer{this, "CooldownTimer", Replicated};

 protected:
  PerkBase() = default;
};

}  // namespace kelpo
