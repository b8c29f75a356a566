#pragma once

#include "entities/MList.h"
#include "match/level/BaseMatchScenario.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

class TutorialMatchScenarioManager;

// The match that teaches how to play.
class TutorialMatchScenario final : public BaseMatchScenario {
 public:
  Property<TutorialMatchScenarioManager*> _tutorialScenarioManager{this, "_tutorialScenarioManager"};
  Property<MList<BaseScenarioStep*>*> UsedScenarioSteps{this, "UsedScenarioSteps"};
};

}  // namespace kelpo
