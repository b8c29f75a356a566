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

// A finger that points at a control. Positions are on the screen.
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

// Used by the steps of the tutorial to control the HUD and the match. The HUD follows the signals of the
// client's copy. In the match, the manager closes doors, changes the cooldowns of perks and refills weapons.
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

  // Sets the cooldown of all perks of human players. With `resetCooldown`, the perks are ready at once,
  // otherwise a cooldown starts.
  void SetPerksCooldown(float ms, bool resetCooldown);

  // The bodies of closed doors. They aren't replicated: the process runs both sides of the tutorial, and
  // calls FollowPhysicsBodies for the client's copy.
  void CreatePhysicsBodies(const std::vector<Vector2>& vertices);
  void DestroyPhysicsBodies();
  void FollowPhysicsBodies(const TutorialMatchScenarioManager& server);

  void Step() override;

 private:
  std::vector<Polygon> _doors;
  std::vector<QuibBody*> _physicsBodies;  // one for each door
};

}  // namespace kelpo
