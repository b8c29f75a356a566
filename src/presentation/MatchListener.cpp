#include "presentation/MatchListener.h"

#include "match/Timer.h"
#include "presentation/ViewRules.h"

namespace kelpo {

int MatchListener::StartCountdownSecond() const {
  if (Match == nullptr || Match->StartCountdown == nullptr) return 0;
  return int(std::chrono::floor<std::chrono::seconds>(Match->StartCountdown->Remained()).count() % 60);
}

void MatchListener::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const MatchListener& it) { return it.Match->State(); }).Do([this](MatchState state) {
    OnMatchStateChanged.OnNext(state);
  });
  rules(2, [](const MatchListener& it) { return it.StartCountdownSecond(); }).Do([this](int second) {
    OnStartCountdownSecondChanged.OnNext(second);
  });
}

}  // namespace kelpo
