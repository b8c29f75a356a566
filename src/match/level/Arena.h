#pragma once

#include <string_view>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

class CollectorCreator;
class Enemy;
struct ChestDef;
struct EnemyDescriptor;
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

  Enemy& CreateEnemy(const EnemyDescriptor& descriptor, int waveNumber, Vector2 position);

  // What falls to the ground around a point: what comes out of a chest, kelpos, or drops by name.
  void OpenChestAt(const ChestDef& chest, Vector2 position);
  void CreateKelposAt(Vector2 position, int count);
  void CreateWeaponAt(Vector2 position, std::string_view name, int count);
};

}  // namespace kelpo
