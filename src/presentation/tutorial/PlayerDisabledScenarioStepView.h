#pragma once

#include "presentation/View.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "scenarios/steps/PresentationSteps.h"

namespace kelpo {

// Hides players when the script says so, and shows them again.
class PlayerDisabledScenarioStepView final : public View<PlayerDisabledScenarioStep> {
 public:
  Property<MainHUDAntiCoreProxy*> Hud{this, "Hud"};

 private:
  void Rules(ListenerContext& context) override;
  void TriggerViewVisibility(int playerId, bool isVisible);
};

}  // namespace kelpo
