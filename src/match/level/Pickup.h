#pragma once

#include "match/Actor.h"
#include "match/ModelPool.h"

namespace kelpo {

struct DropDef;

// Lies there to be taken.
class Pickup final : public Actor {
 public:
  Property<int> DropDefId{this, "DropDefId", Replicated};
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<class Profile*> PickedBy{this, "PickedBy", Replicated};
  Property<class Magnet*> Magnet{this, "Magnet", Replicated};
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<ModelPool<Pickup>*> Pool{this, "Pool", Replicated};

  const struct DropDef& DropDef() const;
};

}  // namespace kelpo
