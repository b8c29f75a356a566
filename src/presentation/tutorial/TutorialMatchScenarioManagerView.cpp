#include "presentation/tutorial/TutorialMatchScenarioManagerView.h"

#include "presentation/players/PlayerView.h"
#include "screens/tutorial/TutorialFinger.h"

namespace kelpo {

using Manager = TutorialMatchScenarioManager;

// The server's manager reaches the client's copy only by signals, which set the copy's values here.
void TutorialMatchScenarioManagerView::Rules(ListenerContext& context) {
  using Pair = std::tuple<bool, bool>;
  const ViewRules rules(*this, context);
  rules(3, [](const Manager& it) { return it.PickupWeaponSignal; }).Do([this](const Pair& weapons) {
    std::tie(Model->HasNormalWeapon, Model->HasUltWeapon) = weapons;
    ShowPart(MainHudPartsEnum::AttackStick, true);
  });
  rules(4, [](const Manager& it) {
    return it.TutorialFingerShow;
  }).Do(&TutorialMatchScenarioManagerView::ShowFinger);
  rules(5, [](const Manager& it) { return it.TutorialFingerHide; }).Do([this] {
    if (_finger != nullptr) _finger->HideFinger();
  });
  rules(6, [](const Manager& it) { return it.AttackStyleSignal; }).Do([this](const Pair& styles) {
    std::tie(Model->AutoAim, Model->ManualAim) = styles;
    if (Hud != nullptr) Hud->Hud->ChangeAimAvailability(Model->AutoAim, Model->ManualAim);
  });
  rules(7, [](const Manager& it) { return it.SwitchWeaponVisibilitySignal; }).Do([this](bool isVisible) {
    Model->SwitchWeaponVisibility = isVisible;
    ShowPart(MainHudPartsEnum::WeaponSwitching, true);
  });
  rules(8, [](const Manager& it) { return it.SwitchWeaponAvailabilitySignal; }).Do([this](bool isAvailable) {
    Model->SwitchWeaponAvailability = isAvailable;
    if (Hud != nullptr) Hud->Hud->SwitchWeaponAvailability = isAvailable;
  });
  rules(9, [](const Manager& it) { return it.PerksVisibilitySignal; }).Do([this](const Pair& perks) {
    std::tie(Model->Perks1Visibility, Model->Perks2Visibility) = perks;
    ShowPart(MainHudPartsEnum::Perk1, std::get<0>(perks));
    ShowPart(MainHudPartsEnum::Perk2, std::get<1>(perks));
  });
  rules(10, [](const Manager& it) {
    return it.PerksCooldownChangedSignal;
  }).Do([this](const std::tuple<float, bool>& change) {
    Model->SetPerksCooldown(std::get<0>(change), std::get<1>(change));
  });
}

// The figure only holds the weapons found so far in the tutorial, whatever the player's profile has.
void TutorialMatchScenarioManagerView::OnLateUpdate() {
  if (Model == nullptr) return;
  for (PlayerView* player : Node->Domain->All<PlayerView>()) {
    if (player->IsCurrent()) player->ChangeWeaponVisibility(Model->HasNormalWeapon, Model->HasUltWeapon);
  }
}

void TutorialMatchScenarioManagerView::ShowFinger(const TutorialFingerSettings& finger) {
  if (_finger == nullptr) _finger = Screens->ShowView<TutorialFingerViewModel>();
  if (_finger == nullptr) return;
  _finger->ShowFinger(finger.StartPos, finger.EndPos, finger.Anchor, finger.Period, finger.IsReversible,
                      finger.AnimationName);
}

void TutorialMatchScenarioManagerView::ShowPart(MainHudPartsEnum part, bool isVisible) {
  if (Hud != nullptr) Hud->Hud->ChangeHUDPartsVisibility(part, isVisible);
}

}  // namespace kelpo
