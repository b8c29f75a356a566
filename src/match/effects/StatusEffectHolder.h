#pragma once

#include <functional>

#include "entities/MDictionary.h"
#include "match/effects/StatusEffectBase.h"

namespace kelpo {

class Player;

// The status effects on an actor, at most one of each type.
class StatusEffectHolder final : public Entity, public ISubEntity {
 public:
  Property<class Actor*> Actor{this, "Actor", Replicated | HoldsOwner | OneToOne};
  Property<MDictionary<StatusEffectType, StatusEffectBase*>*> StatusEffects{this, "StatusEffects",
                                                                            Replicated};

  bool IsActive(StatusEffectType type) const { return Find(type) != nullptr; }
  StatusEffectBase* Find(StatusEffectType type) const;  // null when it isn't active

  // How many additional enemies may chase the actor.
  int ExtraAggressiveEnemies() const;
  int ExtraPassiveEnemies() const;

  // If the actor already has this effect, it gets the new owner and its time restarts. `initializer` sets the
  // properties that only this type of effect has.
  void ApplyStatusEffect(Player& owner, StatusEffectType type, int durationMs,
                         const std::function<void(StatusEffectBase&)>& initializer = nullptr);
  void ClearAllEffects();

 private:
  StatusEffectBase& CreateStatusEffect(StatusEffectType type) const;
};

}  // namespace kelpo
