#pragma once

#include <string>
#include <tuple>

#include "entities/Signal.h"
#include "foundation/Vector2.h"
#include "protocol/Record.h"

namespace kelpo {

class QuibWorld;

// A finger that points at a control.
struct TutorialFingerSettings {
  Vector2 StartPos;
  Vector2 EndPos;
  float Period = 0;
  bool IsReversible = false;
  std::string AnimationName;
  Vector2 Anchor;

  RECORD(TutorialFingerSettings, "KelpoLogic.Models.Match.MatchScenarios", StartPos, EndPos, Period,
         IsReversible, AnimationName, Anchor)
  friend bool operator==(const TutorialFingerSettings&, const TutorialFingerSettings&) = default;
};

// What the steps of the tutorial tell the head-up display.
class TutorialMatchScenarioManager final : public Entity {
 public:
  Service<class QuibWorld> QuibWorld{this, "QuibWorld"};
  Property<bool> SwitchWeaponVisibility{this, "SwitchWeaponVisibility"};
  Property<bool> AutoAim{this, "AutoAim"};
  Property<bool> ManualAim{this, "ManualAim"};
  Property<bool> Perks1Visibility{this, "Perks1Visibility"};
  Property<bool> Perks2Visibility{this, "Perks2Visibility"};
  Property<bool> HasNormalWeapon{this, "HasNormalWeapon"};
  Property<bool> HasUltWeapon{this, "HasUltWeapon"};
  Property<bool> IsUltAmmoQuantityInfinite{this, "IsUltAmmoQuantityInfinite"};
  Property<bool> SwitchWeaponAvailability{this, "SwitchWeaponAvailability"};

  Signal<std::tuple<bool, bool>> AttackStyleSignal{this, "AttackStyleSignal", 1000};
  Signal<> InitMainHUDRequest{this, "InitMainHUDRequest", 1004};
  Signal<std::tuple<float, bool>> PerksCooldownChangedSignal{this, "PerksCooldownChangedSignal", 1010};
  Signal<std::tuple<bool, bool>> PerksVisibilitySignal{this, "PerksVisibilitySignal", 1011};
  Signal<std::tuple<bool, bool>> PickupWeaponSignal{this, "PickupWeaponSignal", 1012};
  Signal<bool> SwitchWeaponAvailabilitySignal{this, "SwitchWeaponAvailabilitySignal", 1015};
  Signal<bool> SwitchWeaponVisibilitySignal{this, "SwitchWeaponVisibilitySignal", 1017};
  Signal<> TutorialFingerHide{this, "TutorialFingerHide", 1018};
  Signal<TutorialFingerSettings> TutorialFingerShow{this, "TutorialFingerShow", 1019};
};

}  // namespace kelpo
