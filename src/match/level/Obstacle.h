#pragma once

#include "entities/Interfaces.h"
#include "match/Actor.h"

namespace kelpo {

class Polygon;
struct ObstacleDef;

// An obstacle of the level, for players, enemies and bullets.
class Obstacle final : public Actor, public IManagedLifetime, public IClientManagedLifetime {
 public:
  Property<int> ObstacleDefId{this, "ObstacleDefId", Replicated};
  Property<Vector2> Scale{this, "Scale", Replicated};
  Property<float> Rotation{this, "Rotation", Replicated};
  Property<class NavAspect*> NavAspect{this, "NavAspect", Replicated};
  Property<class SharedBodyAspect*> SharedBodyAspect{this, "SharedBodyAspect", Replicated};

  const struct ObstacleDef& ObstacleDef() const;
  class Polygon Polygon() const;  // the scaled and rotated outline, relative to the position

  void OnStart() override;
  void OnFinish() override;
  void OnStartClient() override;
  void OnFinishClient() override;
};

}  // namespace kelpo
