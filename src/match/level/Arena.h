#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Rect.h"

namespace kelpo {

class CollectorCreator;
class Enemy;
class Pickup;
template <typename T>
class ModelPool;

// The level of a running match: builds all that is in it.
class Arena final : public Entity, public ISingleton {
 public:
  Property<struct Rect> Rect{this, "Rect", Replicated};
  Property<class PhysicsWorld*> PhysicsWorld{this, "PhysicsWorld", Replicated};
  Property<class Match*> Match{this, "Match", Replicated};
  Property<ModelPool<Pickup>*> PickupPool{this, "PickupPool", Replicated | OwnsContent};
  Property<ModelPool<Enemy>*> EnemyPool{this, "EnemyPool", Replicated | OwnsContent};
  Property<class CollectorCreator*> CollectorCreator{this, "CollectorCreator", Replicated | OwnsContent};
  Service<class Rnd> Rnd{this, "Rnd"};
};

}  // namespace kelpo
