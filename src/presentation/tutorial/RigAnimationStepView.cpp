#include "presentation/tutorial/RigAnimationStepView.h"

#include "engine/picture/SortingGroup.h"

namespace kelpo {

void RigAnimationStepView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const RigAnimationStep& it) {
    return it.PlayAnimation;
  }).Do(&RigAnimationStepView::AddAnimation);
}

void RigAnimationStepView::AddAnimation(const RigAnimationStepSettings& settings) {
  for (RigScenarioAnimationView* known : Node->Domain->All<RigScenarioAnimationView>()) {
    if (known->RigAnimationStepSettings.ResourceId == settings.ResourceId)
      return known->PlayAnimationList(settings);
  }
  Create<RigScenarioAnimationView>([&](RigScenarioAnimationView& it) {
    it.RigAnimationStepSettings = settings;
  }).PlayAnimationList(settings);
}

void RigScenarioAnimationView::OnStart() {
  const struct RigAnimationStepSettings& settings = RigAnimationStepSettings;
  Dress(*Body, settings.ResourceId);
  Place().SetPosition(Vector2{settings.xSpawnPosition, settings.ySpawnPosition});
}

void RigScenarioAnimationView::PlayAnimationList(const struct RigAnimationStepSettings& settings) {
  if (settings.SortingOrder != 0) Object().GetOrAdd<SortingGroup>().SortingOrder = settings.SortingOrder;
  if (settings.CustomScale) Place().LocalScale = {settings.Scale, settings.Scale, 1};
  const auto& names = settings.AnimationsNameList;
  for (const std::string& name : names)
    Body->Queue(name, 0, settings.IsLastAnimationIdle && &name == &names.back());
}

}  // namespace kelpo
