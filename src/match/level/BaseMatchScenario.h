#pragma once

#include <functional>

#include "entities/Interfaces.h"
#include "match/Timer.h"

namespace kelpo {

// Decides when a match ends.
class BaseMatchScenario : public Entity, public IClientServerIsolated {
 public:
  Property<Timer*> MatchTimer{this, "MatchTimer"};
  Property<bool> IsActive{this, "IsActive"};
  Property<bool> IsFinished{this, "IsFinished"};

  std::function<void()> OnFinished;  // called once; destroys the match and everything in it

  virtual void Start() { IsActive = true; }
  void Finish();

 protected:
  BaseMatchScenario() = default;
};

// Ends the match after MatchDuration.
class DurationScenario final : public BaseMatchScenario, public IListener {
 public:
  TimeSpan MatchDuration{};

  void Start() override;
  void Rules(ListenerContext& context) override;
};

}  // namespace kelpo
