#pragma once

#include <string_view>

#include "entities/Interfaces.h"
#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"

namespace kelpo {

class Polygon;
struct TrapDef;

// An area on the ground that hurts players.
class Trap final : public Actor, public IManagedLifetime, public IListener, public IKillAssistanceClient {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};
  Property<int> TrapDefId{this, "TrapDefId", Replicated};
  Property<class Profile*> TriggeredBy{this, "TriggeredBy", Replicated};
  Property<class Timer*> Timer{this, "Timer", Replicated};  // destroys the trap
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<Vector2> Scale{this, "Scale", Replicated};

  // Creates the trap whose definition has this name. `triggeredBy` gets the credit for kills and may be null.
  // `durationMs` applies only if the definition has no lifetime; 0: for ever. Logs an error if there is no
  // such trap.
  static void Spawn(const Entity& creator, std::string_view name, Vector2 position, Profile* triggeredBy,
                    int durationMs = 0);

  const struct TrapDef& TrapDef() const;
  class Polygon Polygon() const;  // the outline, relative to the position

  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;
  Profile* KillAssistTriggeredBy() const override;

 private:
  void Touch(class Player& player);
};

}  // namespace kelpo
