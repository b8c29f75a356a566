#pragma once

#include "entities/VirtualProperty.h"
#include "foundation/Rnd.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Anything that stands or moves in the arena.
class Actor : public Entity {
 protected:
  Actor() { Enabled = true; }

  // Called once per life, just before IsDead is set.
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
