#pragma once

#include <memory>
#include <string>
#include <tuple>

#include "presentation/View.h"
#include "scenarios/steps/PresentationSteps.h"
#include "ui/UIManager.h"

namespace kelpo {

class TutorialHintModel;

// Writes the script's hints on a screen of their own.
class HintScenarioStepView final : public View<HintScenarioStep> {
 public:
  Service<UIManager> Screens{this, "Screens"};

 private:
  void OnStart() override;
  void OnEnd() override;
  void Rules(ListenerContext& context) override;
  void Show(const std::tuple<std::string, bool>& hint);

  std::shared_ptr<TutorialHintModel> _hint;
};

}  // namespace kelpo
