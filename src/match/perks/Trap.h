#pragma once

#include <string_view>

#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"

namespace kelpo {

// An area on the ground that hurts players.
class Trap final : public Actor, public IKillAssistanceClient {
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

  Profile* KillAssistTriggeredBy() const override;
};

}  // namespace kelpo
