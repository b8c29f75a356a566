#pragma once

#include "presentation/View.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "scenarios/steps/PresentationSteps.h"

namespace kelpo {

// Takes players off the stage, as if they had gone, and brings them back.
class PlayerDisabledScenarioStepView final : public View<PlayerDisabledScenarioStep> {
 public:
  Property<MainHUDAntiCoreProxy*> Hud{this, "Hud"};

 private:
  void Rules(ListenerContext& context) override;
  void TriggerViewVisibility(int playerId, bool isVisible);
};

}  // namespace kelpo
