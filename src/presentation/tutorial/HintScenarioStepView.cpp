#include "presentation/tutorial/HintScenarioStepView.h"

#include "screens/tutorial/TutorialHint.h"

namespace kelpo {

void HintScenarioStepView::OnStart() { _hint = Screens->ShowView<TutorialHintViewModel>(); }

void HintScenarioStepView::OnEnd() {
  if (_hint != nullptr) _hint->Dispose();
}

void HintScenarioStepView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const HintScenarioStep& it) { return it.ShowHint; }).Do(&HintScenarioStepView::Show);
  rules(2, [](const HintScenarioStep& it) { return it.HideHint; }).Do([this] {
    if (_hint != nullptr) _hint->HideHint();
  });
}

void HintScenarioStepView::Show(const std::tuple<std::string, bool>& hint) {
  const auto& [text, isLeftOrRight] = hint;
  const bool isBlank = text.find_first_not_of(" \t\n") == std::string::npos;
  if (_hint != nullptr && !isBlank) _hint->ShowHint(text, isLeftOrRight);
}

}  // namespace kelpo
