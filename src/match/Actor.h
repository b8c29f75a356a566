#pragma once

#include "entities/VirtualProperty.h"
#include "foundation/Rnd.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Whatever stands or moves in the arena.
class Actor : public Entity {
 protected:
  Actor() { Enabled = true; }

  // Runs once in a life, just before the actor is dead.
  virtual void OnDie() {}
  virtual Vector2 CurrentPosition() const { return Position.Stored(); }

 public:
  Property<bool> IsDead{this, "IsDead", Replicated};
  Property<bool> Enabled{this, "Enabled", Replicated};         // false while it is out of play
  Property<int> Incarnation{this, "Incarnation", Replicated};  // counts its lives
  VirtualProperty<&Actor::CurrentPosition> Position{this, "Position", Replicated};
  Service<class Rnd> Rnd{this, "Rnd"};

  void Die();
};

}  // namespace kelpo
