#pragma once

#include <functional>

#include "entities/Property.h"

namespace kelpo {

enum class ScenarioStepState { JustCreated, InProgress, Finished };

// One thing that a script does or waits for. A script uses the same step again and again.
class BaseScenarioStep : public Entity {
 public:
  ScenarioStepState CurrentStep = ScenarioStepState::JustCreated;
  std::function<void()> OnFinished;

 protected:
  BaseScenarioStep() = default;
};

// Waits until something is true.
class BaseScenarioGoal : public BaseScenarioStep {
 protected:
  BaseScenarioGoal() = default;
};

}  // namespace kelpo
