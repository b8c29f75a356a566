#pragma once

#include "presentation/Figure.h"
#include "presentation/View.h"
#include "scenarios/steps/PresentationSteps.h"

namespace kelpo {

// Figures of the scenery that act when the script says so. Each stays where it first stood.
class RigAnimationStepView final : public View<RigAnimationStep> {
  void Rules(ListenerContext& context) override;
  void AddAnimation(const RigAnimationStepSettings& settings);
};

class RigScenarioAnimationView final : public AnyView {
 public:
  struct RigAnimationStepSettings RigAnimationStepSettings;  // the first ones; set before it starts

  std::string TemplateName() const override { return "views_EnvironmentRigView"; }
  void PlayAnimationList(const struct RigAnimationStepSettings& settings);

 private:
  Child<Figure> Body{this, "Body"};

  void OnStart() override;
};

}  // namespace kelpo
