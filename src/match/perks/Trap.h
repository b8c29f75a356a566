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
  Property<class Timer*> Timer{this, "Timer", Replicated};  // of its life
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<Vector2> Scale{this, "Scale", Replicated};

  // Lays a trap of the kind with this name, to the account of the profile, which may be null. Its definition
  // says how long it lies; if it doesn't, the duration counts. Logs it when there is no such kind.
  static void Lay(const Entity& layer, std::string_view kind, Vector2 position, Profile* triggeredBy,
                  int durationMs = 0);

  const struct TrapDef& TrapDef() const;
  class Polygon Polygon() const;  // its outline, around its position

  void OnStart() override;
  void OnFinish() override;
  void Rules(ListenerContext& context) override;
  Profile* KillAssistTriggeredBy() const override;

 private:
  void Touch(class Player& player);
};

}  // namespace kelpo
