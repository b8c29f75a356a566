#pragma once

#include "entities/Interfaces.h"
#include "match/Timer.h"

namespace kelpo {

// Decides when a match ends.
class BaseMatchScenario : public Entity, public IClientServerIsolated {
 public:
  Property<Timer*> MatchTimer{this, "MatchTimer"};
  Property<bool> IsActive{this, "IsActive"};
  Property<bool> IsFinished{this, "IsFinished"};

 protected:
  BaseMatchScenario() = default;
};

// When its time is up.
class DurationScenario final : public BaseMatchScenario {};

}  // namespace kelpo
