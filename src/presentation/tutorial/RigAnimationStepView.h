#pragma once

#include "presentation/Figure.h"
#include "presentation/View.h"
#include "scenarios/steps/PresentationSteps.h"

namespace kelpo {

// Plays animations of scenery figures when the script says so. A figure stays where it was first shown.
class RigAnimationStepView final : public View<RigAnimationStep> {
  void Rules(ListenerContext& context) override;
  void AddAnimation(const RigAnimationStepSettings& settings);
};

class RigScenarioAnimationView final : public AnyView {
 public:
  // The settings of its first animations; set before OnStart.
  struct RigAnimationStepSettings RigAnimationStepSettings;

  std::string TemplateName() const override { return "views_EnvironmentRigView"; }
  void PlayAnimationList(const struct RigAnimationStepSettings& settings);

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
};

}  // namespace kelpo
