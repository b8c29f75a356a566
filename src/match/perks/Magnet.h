#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Vector2.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Pickup;
class Player;

// Attracts the pickups around it and gives them to its owner.
class Magnet final : public Entity, public ISteppable, public IManagedLifetime {
 public:
  Property<int> Duration{this, "Duration", Replicated};
  Property<float> Radius{this, "Radius", Replicated};
  Property<Vector2> Position{this, "Position", Replicated};
  Property<Player*> OwnerPlayer{this, "OwnerPlayer", Replicated | HoldsOwner};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};

  // Does nothing if the pickup is out of range, already taken or attracted, or if the owner can't take it.
  void TryPullPickup(Pickup& pickup);

  void Step() override;
  void OnStart() override {}
  void OnFinish() override;

 private:
  void PickupKelpos();

  std::vector<Pickup*> _pulled;
};

}  // namespace kelpo
