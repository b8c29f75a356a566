#pragma once

#include "definitions/PerkDef.h"
#include "foundation/Vector2.h"
#include "match/Timer.h"

namespace kelpo {

class Player;

// What a player can cast at a point of the arena, again and again.
class PerkBase : public Entity {
 public:
  Property<int> PerkDefId{this, "PerkDefId", Replicated};
  Property<int> PerkLevel{this, "PerkLevel", Replicated};
  Property<Timer*> CooldownTimer{this, "CooldownTimer", Replicated};

  const struct PerkDef& PerkDef() const;
  int Duration() const;  // milliseconds, as is the next
  int Cooldown() const;
  float Radius() const;
  float Distance() const;  // how far a player may cast it

  void Reload();
  bool IsReloading() const { return CooldownTimer != nullptr && CooldownTimer->IsInProgress(); }

  virtual void Apply(Player& applier, Vector2 target) = 0;

 protected:
  PerkBase() = default;
};

}  // namespace kelpo
