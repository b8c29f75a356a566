#pragma once

#include "match/Actor.h"

namespace kelpo {

// An area on the ground that hurts players.
class Trap final : public Actor {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};
  Property<int> TrapDefId{this, "TrapDefId", Replicated};
  Property<class Profile*> TriggeredBy{this, "TriggeredBy", Replicated};
  Property<class Timer*> Timer{this, "Timer", Replicated};  // of its life
  Property<class BodyAspect*> BodyAspect{this, "BodyAspect", Replicated};
  Property<Vector2> Scale{this, "Scale", Replicated};
};

}  // namespace kelpo
