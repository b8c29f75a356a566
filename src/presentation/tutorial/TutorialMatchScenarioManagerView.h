#pragma once

#include <memory>

#include "presentation/View.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"
#include "ui/UIManager.h"

namespace kelpo {

class TutorialFingerModel;

// Enables the player's weapons and controls one by one, as the script introduces them, and points at them
// with a finger.
class TutorialMatchScenarioManagerView final : public View<TutorialMatchScenarioManager> {
 public:
  Property<MainHUDAntiCoreProxy*> Hud{this, "Hud"};
  Service<UIManager> Screens{this, "Screens"};

 private:
  void OnStart() override { Model->Reset(); }
  void Rules(ListenerContext& context) override;
  void OnLateUpdate() override;

  void ShowFinger(const TutorialFingerSettings& finger);
  void ShowPart(MainHudPartsEnum part, bool isVisible);

  std::shared_ptr<TutorialFingerModel> _finger;  // null until it is first shown
};

}  // namespace kelpo
