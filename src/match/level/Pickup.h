#pragma once

#include "match/Actor.h"
#include "match/ModelPool.h"
#include "match/StepInterfaces.h"

namespace kelpo {

// A thing that lies in the arena until a player touches it or attracts it with a magnet.
class Pickup final : public Actor, public IManagedLifetime, public IPoolable<Pickup>, public ISteppable {
 public:
  Property<int> DropDefId{this, "DropDefId", Replicated};
  Property<Vector2> Velocity{this, "Velocity", Replicated};
  Property<class Profile*> PickedBy{this, "PickedBy", Replicated};
  Property<class Magnet*> Magnet{this, "Magnet", Replicated};
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<ModelPool<Pickup>*> Pool{this, "Pool", Replicated};

  const struct DropDef& DropDef() const;

  void OnStart() override;
  void OnFinish() override;
  void Step() override;
  void OnReturningToGame() override;
  void OnReturningToPool() override;

 protected:
  void OnDie() override { ReturnToPoolOrDestroy(*this); }
};

}  // namespace kelpo
