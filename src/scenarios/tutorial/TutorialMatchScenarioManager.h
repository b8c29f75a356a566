#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "entities/Signal.h"
#include "foundation/Polygon.h"
#include "foundation/Vector2.h"
#include "match/StepInterfaces.h"
#include "protocol/Record.h"

namespace kelpo {

class QuibBody;
class QuibWorld;

// A finger that points at a control. Positions are of the screen.
struct TutorialFingerSettings {
  Vector2 StartPos;
  Vector2 EndPos;
  float Period = 0;
  bool IsReversible = false;
  std::string AnimationName;  // one of FingerAnimationsNames
  Vector2 Anchor;

  RECORD(TutorialFingerSettings, "KelpoLogic.Models.Match.MatchScenarios", StartPos, EndPos, Period,
         IsReversible, AnimationName, Anchor)
  friend bool operator==(const TutorialFingerSettings&, const TutorialFingerSettings&) = default;
};

// What the steps of the tutorial tell the head-up display, with what the tutorial changes in the match:
// closed doors, perks that are ready, weapons that never run dry. The signals reach the client's copy, where
// the display repeats what they say.
class TutorialMatchScenarioManager final : public Entity, public ISteppable {
 public:
  struct FingerAnimationsNames {
    static constexpr const char* Idle = "Idle";
    static constexpr const char* Tap = "Tap";
  };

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

  TutorialMatchScenarioManager() { IsUltAmmoQuantityInfinite = true; }
  void Reset();

  void SetHasWeapon(bool hasNormalWeapon, bool hasUltWeapon);
  void SetAttackStyle(bool autoAim, bool manualAim);
  void SetSwitchWeaponAvailability(bool isAvailable);
  void SetSwitchWeaponVisibility(bool isVisible);
  void SetPerksVisibility(bool perk1, bool perk2);
  void ShowFinger(const TutorialFingerSettings& finger) { TutorialFingerShow.Call(finger); }
  void HideFinger() { TutorialFingerHide.Call(); }

  // Of all perks of the human players, from now on. With a reset they are ready at once, else they begin to
  // cool down.
  void SetPerksCooldown(float ms, bool resetCooldown);

  // Doors that nobody passes. They are only told to who runs both sides: there the client's copy has to
  // follow.
  void CreatePhysicsBodies(const std::vector<Vector2>& vertices);
  void DestroyPhysicsBodies();
  void FollowPhysicsBodies(const TutorialMatchScenarioManager& server);

  void Step() override;

 private:
  std::vector<Polygon> _doors;
  std::vector<QuibBody*> _physicsBodies;  // one for each
};

}  // namespace kelpo
