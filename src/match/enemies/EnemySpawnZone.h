#pragma once

#include "entities/Property.h"
#include "foundation/Rect.h"

namespace kelpo {

// Where enemies come out of the ground, one by one, when a player is near.
class EnemySpawnZone final : public Entity {
 public:
  Property<Rect> SpawnArea{this, "SpawnArea"};
  Property<int> Capacity{this, "Capacity"};
  Property<class Arena*> Arena{this, "Arena"};
  Service<class Rnd> Rnd{this, "Rnd"};
};

}  // namespace kelpo
