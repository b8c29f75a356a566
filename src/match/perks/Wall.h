#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class QuibBody;
class QuibWorld;

// A wall around a point that nobody can pass. It is an ellipse, because the arena is seen from above at an
// angle. It has bodies on both client and server, since clients predict the players' movement.
class Wall final : public Actor,
                   public ISteppable,
                   public IManagedLifetime,
                   public IClientManagedLifetime,
                   public IKillAssistanceClient {
 public:
  Property<class Timer*> Timer{this, "Timer", Replicated};  // destroys the wall
  Property<float> Radius{this, "Radius", Replicated};       // half its width
  Property<class Profile*> CreatorProfile{this, "CreatorProfile", Replicated};
  Service<class QuibWorld> QuibWorld{this, "QuibWorld"};

  bool ContainsPoint(Vector2 point) const;
  std::vector<Vector2> Polygon() const;  // the outline, in the arena's coordinates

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
