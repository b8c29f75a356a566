#pragma once

#include "entities/Interfaces.h"
#include "entities/MDictionary.h"
#include "match/effects/StatusEffectBase.h"

namespace kelpo {

// The conditions that an actor is in, at most one of each kind.
class StatusEffectHolder final : public Entity, public ISubEntity {
 public:
  Property<class Actor*> Actor{this, "Actor", Replicated | HoldsOwner | OneToOne};
  Property<MDictionary<StatusEffectType, StatusEffectBase*>*> StatusEffects{this, "StatusEffects",
                                                                            Replicated};
};

}  // namespace kelpo
