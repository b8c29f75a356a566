#pragma once

#include <memory>

#include "entities/MList.h"
#include "match/level/BaseMatchScenario.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

class LinerScenarioStateMachine;
class TutorialMatchScenarioManager;

// The scenario of the tutorial. The match ends when its script ends.
class TutorialMatchScenario final : public BaseMatchScenario, public IManagedLifetime {
 public:
  Property<TutorialMatchScenarioManager*> _tutorialScenarioManager{this, "_tutorialScenarioManager"};
  Property<MList<BaseScenarioStep*>*> UsedScenarioSteps{this, "UsedScenarioSteps"};

  TutorialMatchScenario();
  ~TutorialMatchScenario() override;

  void OnStart() override;
  void OnFinish() override {}
  void Start() override;

 private:
  void RecordScenario();

  std::unique_ptr<LinerScenarioStateMachine> _script;
};

}  // namespace kelpo
