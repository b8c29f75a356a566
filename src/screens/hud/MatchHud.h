#pragma once

#include <array>
#include <memory>
#include <string>

#include "client/rooms/RoomIdentity.h"
#include "engine/machine/Machine.h"
#include "foundation/Enumeration.h"
#include "foundation/Vector2.h"
#include "ui/Collections.h"

namespace kelpo {

// Of sticks and buttons. Who has keys only looks at them, and wants to see the fight behind.
constexpr float ControlsSize(MachineKind kind) { return IsPhone(kind) ? 1 : 0.7f; }

// What can be there or not, each the bit of its number.
ENUMERATION(MainHudPartsEnum, "Game.Client.Plinth.UI.ViewModels.MainHUD", None = 0, Minimap = 1, Timer = 2,
            Avatar = 4, MovementStick = 8, AttackStick = 16, WeaponSwitching = 32, Perk1 = 64, Perk2 = 128,
            WeaponAmmo = 256)

class HudWeapon final : public ModelBase {
 public:
  Reactive<std::string> IconName{this, "IconName"};  // none: the place is empty
  Reactive<int> AmmoCount{this, "AmmoCount", -1};    // -1: it never runs out
};

// A perk with the stick that casts it.
class HudPerk final : public ModelBase {
 public:
  Reactive<std::string> IconName{this, "IconName"};
  Reactive<float> CooldownProgress{this, "CooldownProgress"};  // from 0 to 1, and on
  Reactive<bool> IsCooldown{this, "IsCooldown"};

  Reactive<float> Distance{this, "Distance", 1};  // that it can reach
  Reactive<Vector2> Axis{this, "Axis"};           // where to, in parts of that
  Subject<bool> ApplyOrCancel;                    // the player lets go of the stick; true: there
};

// A row of the ranking. Of those who have as many points, the one who joined first is ahead.
class MainHUDPlayerModel final : public ModelBase {
 public:
  explicit MainHUDPlayerModel(const Collection<MainHUDPlayerModel>& ranking) : _ranking(ranking) {}

  Reactive<std::string> Name{this, "Name"};
  Reactive<std::string> SkinName{this, "SkinName"};
  Reactive<int> Scores{this, "Scores"};
  Reactive<bool> IsDie{this, "IsDie"};
  Reactive<bool> IsDisconnected{this, "IsDisconnected"};
  Reactive<bool> IsCurrentPlayer{this, "IsCurrentPlayer"};
  Computed<int> Place{this, "Place", [this] { return GetPlace(); }};

 private:
  int GetPlace() const;

  const Collection<MainHUDPlayerModel>& _ranking;
};

// Somebody has died. Icons are named; no perk had a part in it where its icon has no name.
struct HudDeathReason {
  std::string KillerName;  // or the key of a text
  std::string KillerIconName;
  std::string KillerPerkIconName;
  std::string VictimName;
  std::string VictimIconName;
  std::string DeathReasonIconName;
};

// All that a match and the display over it know of each other: what is to be seen, and how the player steers.
// The match fills it and does what is asked here. Screens may keep it for longer than there is a match.
class MatchHud final : public ReactiveObject {
 public:
  explicit MatchHud(const RoomIdentity& room);

  const RoomIdentity Room;

  Reactive<bool> IsVisible{this, "IsVisible"};  // there is somebody to steer
  Reactive<int> MatchTime{this, "MatchTime"};   // whole seconds that are left
  const std::array<std::shared_ptr<HudWeapon>, 2> Weapons;
  const std::array<std::shared_ptr<HudPerk>, 2> Perks;
  ModelCollection<MainHUDPlayerModel> Players;  // all there are when the display opens
  Subject<HudDeathReason> OnPlayerDie;          // any of them

  // The local player.
  Reactive<float> CurrentPlayerHealthAmount{this, "CurrentPlayerHealthAmount", 1};  // of all he can have
  Reactive<bool> IsInkVisible{this, "IsInkVisible"};                                // he hardly sees anything
  Reactive<bool> IsEnableInput{this, "IsEnableInput"};                              // he can act
  Subject<bool> OnCurrentPlayerTakenDamage;
  Subject<bool> OnCurrentPlayerDie;  // or lives again: false

  // His controls.
  Reactive<Vector2> MoveAxis{this, "MoveAxis"};
  Reactive<Vector2> AttackAxis{this, "AttackAxis"};
  Reactive<bool> IsAutoAim{this, "IsAutoAim"};      // he shoots at the nearest
  Reactive<bool> IsManualAim{this, "IsManualAim"};  // he shoots along the axis
  Subject<bool> OnTapped;                           // one shot at the nearest
  Reactive<int> CurrentWeaponIndex{this, "CurrentWeaponIndex"};
  Subject<int> OnWeaponSelected;     // asks for another one
  Subject<bool> OnNotEnoughBullets;  // and doesn't get it
  Subject<bool> OnCleared;

  void Clear();  // lets go of all controls; he keeps his weapon

  // What the tutorial hasn't taught yet isn't there, or does nothing.
  Reactive<int> MainHudPartsVisibility{this, "MainHudPartsVisibility", -1};  // MainHudPartsEnum
  Reactive<bool> AutoAimIsAvailable{this, "AutoAimIsAvailable", true};
  Reactive<bool> ManualAimIsAvailable{this, "ManualAimIsAvailable", true};
  Reactive<bool> SwitchWeaponAvailability{this, "SwitchWeaponAvailability", true};

  void ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible);
};

}  // namespace kelpo
