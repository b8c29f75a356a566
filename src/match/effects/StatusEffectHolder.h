#pragma once

#include <functional>

#include "entities/MDictionary.h"
#include "match/effects/StatusEffectBase.h"

namespace kelpo {

class Player;

// The conditions that an actor is in, at most one of each kind.
class StatusEffectHolder final : public Entity, public ISubEntity {
 public:
  Property<class Actor*> Actor{this, "Actor", Replicated | HoldsOwner | OneToOne};
  Property<MDictionary<StatusEffectType, StatusEffectBase*>*> StatusEffects{this, "StatusEffects",
                                                                            Replicated};

  bool IsActive(StatusEffectType type) const { return Find(type) != nullptr; }
  StatusEffectBase* Find(StatusEffectType type) const;  // null when it isn't active

  // How many more enemies may be after the actor.
  int ExtraAggressiveEnemies() const;
  int ExtraPassiveEnemies() const;

  // An effect that is there already goes on under the new owner, and its time starts anew. The initializer
  // sets what only this kind of effect has.
  void ApplyStatusEffect(Player& owner, StatusEffectType type, int durationMs,
                         const std::function<void(StatusEffectBase&)>& initializer = nullptr);
  void ClearAllEffects();

 private:
  StatusEffectBase& CreateStatusEffect(StatusEffectType type) const;
};

}  // namespace kelpo
