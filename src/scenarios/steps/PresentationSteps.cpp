#include "scenarios/steps/PresentationSteps.h"

#include <stdexcept>

#include "entities/Container.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {

void HintScenarioStep::SetUpToShow(std::string hintText, bool isLeftOrRight) {
  _hintText = std::move(hintText);
  _isLeftOrRight = isLeftOrRight;
}

void HintScenarioStep::Act() {
  if (_hintText.empty()) return HideHint.Call();
  ShowHint.Call({_hintText, _isLeftOrRight});
}

void RigAnimationStep::Act() {
  if (_settings.AnimationsNameList.empty())
    throw std::logic_error("No animation was setuped for animation step");
  PlayAnimation.Call(_settings);
}

void PlayerDisabledScenarioStep::SetUpDisableSettings(bool disableBots, bool disablePlayers) {
  _disableBots = disableBots;
  _disablePlayers = disablePlayers;
}

void PlayerDisabledScenarioStep::Reset() {
  ActionStep::Reset();
  _disableBots = _disablePlayers = true;
}

void PlayerDisabledScenarioStep::Act() {
  for (const Player* player : GetAll<Player>()) {
    const int id = player->NetPlayerOwner();
    if (id < 0 ? _disableBots : _disablePlayers) IsDead.Call(id);
  }
}

void DisplayStep::SetData(TutorialMatchScenarioManager& manager, bool first, bool second) {
  _manager = &manager;
  _first = first;
  _second = second;
}

void WeaponAvailabilityStep::Apply(TutorialMatchScenarioManager& manager, bool autoAim, bool manualAim) {
  manager.SetAttackStyle(autoAim, manualAim);
}

void SwitchWeaponAvailabilityStep::Apply(TutorialMatchScenarioManager& manager, bool isAvailable, bool) {
  manager.SetSwitchWeaponAvailability(isAvailable);
}

void PickupWeaponScenarioStep::Apply(TutorialMatchScenarioManager& manager, bool normalWeapon,
                                     bool ultWeapon) {
  manager.SetHasWeapon(normalWeapon, ultWeapon);
  const Player* const player = FindHuman();
  if (!ultWeapon || player == nullptr) return;
  for (BaseWeapon* weapon : *player->Profile->Weapons) weapon->Refill(weapon->MaxAmmo());
}

}  // namespace kelpo
