#pragma once

#include "match/Actor.h"
#include "match/IKillAssistanceClient.h"

namespace kelpo {

// A ring that nobody passes.
class Wall final : public Actor, public IKillAssistanceClient {
 public:
  Property<class Timer*> Timer{this, "Timer", Replicated};  // of its life
  Property<float> Radius{this, "Radius", Replicated};
  Property<class Profile*> CreatorProfile{this, "CreatorProfile", Replicated};

  bool ContainsPoint(Vector2 point) const;

  Profile* KillAssistTriggeredBy() const override;
};

}  // namespace kelpo
