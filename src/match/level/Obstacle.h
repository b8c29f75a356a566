#pragma once

#include "match/Actor.h"

namespace kelpo {

// Stands in the way.
class Obstacle final : public Actor {
 public:
  Property<int> ObstacleDefId{this, "ObstacleDefId", Replicated};
  Property<Vector2> Scale{this, "Scale", Replicated};
  Property<float> Rotation{this, "Rotation", Replicated};
  Property<class NavAspect*> NavAspect{this, "NavAspect", Replicated};
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};
};

}  // namespace kelpo
