#include "presentation/tutorial/PlayerDisabledScenarioStepView.h"

#include "presentation/players/PlayerView.h"

namespace kelpo {

void PlayerDisabledScenarioStepView::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const PlayerDisabledScenarioStep& it) { return it.IsDead; }).Do([this](int id) {
    TriggerViewVisibility(id, false);
  });
  rules(2, [](const PlayerDisabledScenarioStep& it) { return it.IsAlive; }).Do([this](int id) {
    TriggerViewVisibility(id, true);
  });
}

// Bots have negative ids.
void PlayerDisabledScenarioStepView::TriggerViewVisibility(int playerId, bool isVisible) {
  for (PlayerView* player : Node->Domain->All<PlayerView>()) {
    if (player->Model->NetPlayerOwner() != playerId) continue;
    player->DisableTimer->Stop();
    player->Object().SetActive(isVisible);
    player->IsEnabled = isVisible;  // also hides the informer, and ends the steps and shots
  }
  if (playerId < 0 || Hud == nullptr) return;
  Hud->Hud->IsEnableInput = false;
  Hud->Hud->IsVisible = isVisible;
}

}  // namespace kelpo
