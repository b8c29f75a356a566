#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class QuibBody;
class QuibWorld;

// A ring that nobody passes, flattened as one sees the arena from above and in front. It stands on both
// sides, as the players' clients walk ahead.
class Wall final : public Actor,
                   public ISteppable,
                   public IManagedLifetime,
                   public IClientManagedLifetime,
                   public IKillAssistanceClient {
 public:
  Property<class Timer*> Timer{this, "Timer", Replicated};  // of its life
  Property<float> Radius{this, "Radius", Replicated};       // half its width
  Property<class Profile*> CreatorProfile{this, "CreatorProfile", Replicated};
  Service<class QuibWorld> QuibWorld{this, "QuibWorld"};

  bool ContainsPoint(Vector2 point) const;
  std::vector<Vector2> Polygon() const;  // its outline in the arena

  void Step() override;
  void OnStart() override { CreatePhysicsBodies(); }
  void OnFinish() override { DestroyPhysicsBodies(); }
  void OnStartClient() override { CreatePhysicsBodies(); }
  void OnFinishClient() override { DestroyPhysicsBodies(); }
  Profile* KillAssistTriggeredBy() const override;

 private:
  Vector2 PointAt(float angle) const;
  void CreatePhysicsBodies();
  void DestroyPhysicsBodies();

  std::vector<QuibBody*> _bodies;
};

}  // namespace kelpo
