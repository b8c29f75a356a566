#pragma once

#include <functional>
#include <string>
#include <vector>

#include "entities/Property.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Player;

enum class ScenarioStepState { JustCreated, InProgress, Finished };

// What a script is made of.
class IScenarioStep {
 public:
  virtual ~IScenarioStep() = default;
  virtual void Start() = 0;
  virtual void Reset() = 0;  // before it is set up for its next turn

  std::function<void()> OnFinished;
};

// One thing that a script does or waits for. A script uses the same step again and again.
class BaseScenarioStep : public Entity, public IScenarioStep {
 public:
  ScenarioStepState CurrentStep = ScenarioStepState::JustCreated;

  void Start() override { CurrentStep = ScenarioStepState::InProgress; }
  void Reset() override;

 protected:
  BaseScenarioStep() = default;

  // The last thing that a step does: when this returns, the script has gone on, maybe with this very step.
  void Finish();
  void CheckIsNotRunning(const std::string& whatChanges) const;

  // Those with a client of their own, who are taught; null when there is none.
  std::vector<Player*> FindHumans() const;
  Player* FindHuman() const;
};

// Does something at once.
class ActionStep : public BaseScenarioStep {
 public:
  void Start() final;

 protected:
  virtual void Act() = 0;
};

// Waits until something is true.
class BaseScenarioGoal : public BaseScenarioStep, public ISteppable {
 public:
  void Step() override;

 protected:
  BaseScenarioGoal() = default;

  virtual bool Condition() const = 0;
};

}  // namespace kelpo
