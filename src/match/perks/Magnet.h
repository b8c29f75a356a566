#pragma once

#include "entities/Property.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Player;

// Draws what lies around it and hands it to its owner.
class Magnet final : public Entity {
 public:
  Property<int> Duration{this, "Duration", Replicated};
  Property<float> Radius{this, "Radius", Replicated};
  Property<Vector2> Position{this, "Position", Replicated};
  Property<Player*> OwnerPlayer{this, "OwnerPlayer", Replicated | HoldsOwner};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};
};

}  // namespace kelpo
