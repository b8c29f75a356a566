#include "match/level/BaseMatchScenario.h"

#include <utility>

#include "entities/ListenerContext.h"

namespace kelpo {

void BaseMatchScenario::Finish() {
  if (IsFinished) return;
  IsFinished = true;
  if (const auto callback = std::exchange(OnFinished, nullptr)) callback();
}

void DurationScenario::Start() {
  BaseMatchScenario::Start();
  MatchTimer->Start(MatchDuration);
}

void DurationScenario::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const DurationScenario& scenario) { return scenario.MatchTimer->IsFinished(); })
      .OfRuleName("Rule_DurationScenario_1")
      .WhenTrue([this] {
        if (IsActive) Finish();
      });
}

}  // namespace kelpo
