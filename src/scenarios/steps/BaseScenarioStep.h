#pragma once

#include <functional>
#include <string>
#include <vector>

#include "entities/Property.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class Player;

enum class ScenarioStepState { JustCreated, InProgress, Finished };

// One step of a script.
class IScenarioStep {
 public:
  virtual ~IScenarioStep() = default;
  virtual void Start() = 0;
  virtual void Reset() = 0;  // called after the step has finished, so that it can be used again

  std::function<void()> OnFinished;
};

// Base of all steps that are entities. A script can use the same step several times.
class BaseScenarioStep : public Entity, public IScenarioStep {
 public:
  ScenarioStepState CurrentStep = ScenarioStepState::JustCreated;

  void Start() override { CurrentStep = ScenarioStepState::InProgress; }
  void Reset() override;

 protected:
  BaseScenarioStep() = default;

  // Continues the script, which may start this same step again. So a step must do nothing after this call.
  void Finish();
  void CheckIsNotRunning(const std::string& whatChanges) const;

  // The players who aren't bots. FindHuman returns the first of them, or null.
  std::vector<Player*> FindHumans() const;
  Player* FindHuman() const;
};

// A step that does something and finishes at once.
class ActionStep : public BaseScenarioStep {
 public:
  void Start() final;

 protected:
  virtual void Act() = 0;
};

// A step that waits until Condition returns true.
class BaseScenarioGoal : public BaseScenarioStep, public ISteppable {
 public:
  void Step() override;

 protected:
  BaseScenarioGoal() = default;

  virtual bool Condition() const = 0;
};

}  // namespace kelpo
