#pragma once

#include <array>
#include <memory>
#include <string>

#include "client/rooms/RoomIdentity.h"
#include "engine/device/Machine.h"
#include "foundation/Enumeration.h"
#include "foundation/Vector2.h"
#include "ui/Collections.h"

namespace kelpo {

// The scale of sticks and buttons. With a keyboard they are only looked at, so they are smaller and hide
// less.
constexpr float ControlsSize(MachineKind kind) { return IsPhone(kind) ? 1 : 0.7f; }

// Bits for the parts of the HUD that can be hidden.
ENUMERATION(MainHudPartsEnum, "Game.Client.Plinth.UI.ViewModels.MainHUD", None = 0, Minimap = 1, Timer = 2,
            Avatar = 4, MovementStick = 8, AttackStick = 16, WeaponSwitching = 32, Perk1 = 64, Perk2 = 128,
            WeaponAmmo = 256)

// What the player does with the attack stick. Holding it in its dead zone aims at the nearest enemy.
enum class AttackStick { Released, Held, Pulled };

class HudWeapon final : public ModelBase {
 public:
  Reactive<std::string> IconName{this, "IconName"};  // empty: there is no such weapon
  Reactive<int> AmmoCount{this, "AmmoCount", -1};    // -1: unlimited
};

// A perk with the stick that casts it.
class HudPerk final : public ModelBase {
 public:
  Reactive<std::string> IconName{this, "IconName"};
  Reactive<float> CooldownProgress{this, "CooldownProgress"};  // from 0 to 1; 1: ready
  Reactive<bool> IsCooldown{this, "IsCooldown"};

  Reactive<float> Distance{this, "Distance", 1};  // its range
  Reactive<Vector2> Axis{this, "Axis"};           // the aim, as a fraction of Distance
  Subject<bool> ApplyOrCancel;  // the player has released the stick; true: cast the perk there
};

// A row of the ranking. Among players with the same score, the one who joined first is ahead.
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

// The death of a player. KillerPerkIconName is empty if no perk was involved.
struct HudDeathReason {
  std::string KillerName;  // or the key of a text
  std::string KillerIconName;
  std::string KillerPerkIconName;
  std::string VictimName;
  std::string VictimIconName;
  std::string DeathReasonIconName;
};

// The interface between a match and its HUD: what the HUD shows, and what the player does with the controls.
// The match sets the former and carries out the latter. Screens may keep it after the match has ended.
class MatchHud final : public ReactiveObject {
 public:
  explicit MatchHud(const RoomIdentity& room);

  const RoomIdentity Room;

  Reactive<bool> IsVisible{this, "IsVisible"};  // the player is alive and the match is being played
  Reactive<int> MatchTime{this, "MatchTime"};   // whole seconds that are left
  const std::array<std::shared_ptr<HudWeapon>, 2> Weapons;
  const std::array<std::shared_ptr<HudPerk>, 2> Perks;
  ModelCollection<MainHUDPlayerModel> Players;  // those in the match when the HUD is created
  Subject<HudDeathReason> OnPlayerDie;          // for each of Players

  // The local player.
  Reactive<float> CurrentPlayerHealthAmount{this, "CurrentPlayerHealthAmount", 1};  // of the maximum
  Reactive<bool> IsInkVisible{this, "IsInkVisible"};                                // ink covers the screen
  Reactive<bool> IsEnableInput{this, "IsEnableInput"};                              // the player can act
  Reactive<bool> IsTakingAim{this, "IsTakingAim"};                                  // before they shoot
  Subject<bool> OnCurrentPlayerTakenDamage;
  Subject<bool> OnCurrentPlayerDie;  // true: died, false: respawned

  // The local player's controls.
  Reactive<Vector2> MoveAxis{this, "MoveAxis"};
  Reactive<Vector2> AttackAxis{this, "AttackAxis"};
  Reactive<bool> IsAutoAim{this, "IsAutoAim"};      // shooting at the nearest enemy
  Reactive<bool> IsManualAim{this, "IsManualAim"};  // shooting along AttackAxis
  Subject<Vector2> OnTapped;                        // one shot in this direction; zero: at the nearest enemy
  // The press of the attack stick has made its shot, or lost it by a change of weapons. So its release isn't
  // a tap.
  bool IsPressUsed = false;
  Reactive<int> CurrentWeaponIndex{this, "CurrentWeaponIndex"};
  Subject<int> OnWeaponSelected;     // the player wants to use this one
  Subject<bool> OnNotEnoughBullets;  // the selected weapon is empty, so the current one stays
  Subject<bool> OnCleared;

  void UseAttackStick(AttackStick state);  // sets IsAutoAim and IsManualAim
  void Clear();                            // releases all controls; the weapon stays

  // For the tutorial: what it hasn't introduced yet is hidden or disabled.
  Reactive<int> MainHudPartsVisibility{this, "MainHudPartsVisibility", -1};  // MainHudPartsEnum
  Reactive<bool> AutoAimIsAvailable{this, "AutoAimIsAvailable", true};
  Reactive<bool> ManualAimIsAvailable{this, "ManualAimIsAvailable", true};
  Reactive<bool> SwitchWeaponAvailability{this, "SwitchWeaponAvailability", true};

  void ChangeAimAvailability(bool isAutoAvailable, bool isManualAvailable);
  void ChangeHUDPartsVisibility(MainHudPartsEnum part, bool isVisible);

 private:
  void Aim();

  AttackStick _attackStick = AttackStick::Released;
};

}  // namespace kelpo
