#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/link/PingHandler.h"
#include "engine/device/Machine.h"
#include "engine/input/KeyLabels.h"
#include "foundation/TextFormat.h"
#include "screens/ScreenViewModel.h"
#include "screens/hud/HudIcons.h"
#include "screens/hud/MatchHud.h"

namespace kelpo {

// A row of the kill feed.
class MainHUDDeathReasonModel final : public ModelBase {
 public:
  explicit MainHUDDeathReasonModel(HudDeathReason reason) : Reason(std::move(reason)) {}

  const HudDeathReason Reason;
};

// The HUD of a match, with the player's controls.
class MainHUDModel final : public ModelBase {
 public:
  static constexpr float DelayForDestroy = 3;  // seconds for which a death is shown

  explicit MainHUDModel(const ScreenServices& services) : _services(services) {}

  // Set by the caller that opens the HUD. Before that, it is an empty one that controls nobody.
  Reactive<std::shared_ptr<MatchHud>> Hud{this, "Hud", std::make_shared<MatchHud>(RoomIdentity())};
  ModelCollection<MainHUDDeathReasonModel> DeathReasons;
  Computed<bool> IsBadConnection{this, "IsBadConnection",
                                 [this] { return _services.Ping.IsBadConnection(); }};

 private:
  void OnInitialize() override;
  void OnDispose() override;
  void AddDeath(const HudDeathReason& reason);
  Coroutine RemoveLater(MainHUDDeathReasonModel& death);

  const ScreenServices& _services;
};

class MainHUDWeaponViewModel final : public ScreenViewModel<HudWeapon> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Computed<SpritePtr> Icon{this, "Icon", [this] { return WeaponIcon(Services, Model->IconName); }};
  Computed<SpritePtr> IconInactive{this, "IconInactive",
                                   [this] { return WeaponIcon(Services, Model->IconName() + "_disabled"); }};
  Flag LimitedAmmo{this, "LimitedAmmo", [this] { return Model->AmmoCount >= 0; }};
  Text AmmoCountValue{this, "AmmoCountValue", [this] { return std::to_string(Model->AmmoCount); }};
};

class MainHUDPerkViewModel final : public ScreenViewModel<HudPerk> {
 public:
  MainHUDPerkViewModel(std::shared_ptr<HudPerk> perk, std::shared_ptr<const MatchHud> hud,
                       const ScreenServices& services)
      : ScreenViewModel(std::move(perk), services), _hud(std::move(hud)) {}

  Computed<SpritePtr> Icon{this, "Icon",
                           [this] { return HudIcon(Services, Model->IconName() + "_enabled"); }};
  Computed<SpritePtr> IconInactive{this, "IconInactive",
                                   [this] { return HudIcon(Services, Model->IconName() + "_disabled"); }};
  Computed<float> FillAmount{this, "FillAmount", [this] { return 1 - Model->CooldownProgress; }};
  Flag IsInteract{this, "IsInteract",
                  [this] { return !Model->IconName->empty() && !Model->IsCooldown && _hud->IsEnableInput; }};
  Command ApplyHandler{this, "ApplyHandler", [this] { Model->ApplyOrCancel.OnNext(true); }};
  Command CancelHandler{this, "CancelHandler", [this] { Model->ApplyOrCancel.OnNext(false); }};

 private:
  const std::shared_ptr<const MatchHud> _hud;
};

class MainHUDPlayerViewModel final : public ScreenViewModel<MainHUDPlayerModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Computed<int> SiblingIndex{this, "SiblingIndex", [this] { return Model->Place - 1; }};
  Text PlaceValue{this, "PlaceValue", [this] { return std::to_string(Model->Place); }};
  Text ScoresValue{this, "ScoresValue", [this] { return std::to_string(Model->Scores); }};
  Computed<SpritePtr> PlayerIcon{this, "PlayerIcon", [this] {
                                   const char* state = Model->IsDie ? "_inactive" : "";
                                   return AvatarIcon(Services, Model->SkinName() + state);
                                 }};

  // The looks of the row's parts, by their names in the template.
  Text PlaceTextState{this, "PlaceTextState", [this] { return StateOr("Normal"); }};
  Text NameAndScoreTextState{this, "NameAndScoreTextState",
                             [this] { return Model->IsDie ? "Die" : "Normal"; }};
  Text FrameState{this, "FrameState",
                  [this] { return StateOr(Model->IsCurrentPlayer ? "CurrentPlayer" : "Enemy"); }};

 private:
  std::string StateOr(const char* usual) const {
    return Model->IsDie ? "Die" : Model->Place == 1 ? "FirstPlace" : usual;
  }
};

class MainHUDDeathReasonViewModel final : public ScreenViewModel<MainHUDDeathReasonModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  Text KillerNameValue{this, "KillerNameValue", [this] { return Localize(Model->Reason.KillerName); }};
  Computed<SpritePtr> KillerIcon{this, "KillerIcon",
                                 [this] { return AvatarIcon(Services, Model->Reason.KillerIconName); }};
  Flag IsKilledByPerk{this, "IsKilledByPerk", [this] { return !Model->Reason.KillerPerkIconName.empty(); }};
  Computed<SpritePtr> KilledByPerkIcon{
      this, "KilledByPerkIcon", [this] { return HudIcon(Services, Model->Reason.KillerPerkIconName); }};
  Text VictimNameValue{this, "VictimNameValue", [this] { return Model->Reason.VictimName; }};
  Computed<SpritePtr> VictimIcon{this, "VictimIcon", [this] {
                                   return AvatarIcon(Services, Model->Reason.VictimIconName + "_inactive");
                                 }};
  Computed<SpritePtr> DeathReasonIcon{
      this, "DeathReasonIcon", [this] { return HudIcon(Services, Model->Reason.DeathReasonIconName); }};
};

class MainHUDViewModel final : public ScreenViewModel<MainHUDModel> {
 public:
  using ScreenViewModel::ScreenViewModel;

  // What the HUD shows.
  Text MatchTimeValue{this, "MatchTimeValue",
                      [this] { return IntToTimeString(Model->Hud->MatchTime, "mm\\:ss"); }};
  Computed<int> LocationId{this, "LocationId", [this] { return Model->Hud->Room.Id; }};
  Computed<SpritePtr> MiniMapBackground{this, "MiniMapBackground", [this] { return GetMiniMapBackground(); }};
  ViewModelCollection<MainHUDPlayerViewModel> Players{this, "Players"};
  ViewModelCollection<MainHUDDeathReasonViewModel> DeathReasons{this, "DeathReasons"};
  Rig PerkOverlayRigResult{this, "PerkOverlayRigResult"};  // the ink
  Computed<std::vector<std::string>> PerkOverlayRigAnimations{
      this, "PerkOverlayRigAnimations", [this] {
        return Model->Hud->IsInkVisible ? std::vector<std::string>{"appear", "idle"}
                                        : std::vector<std::string>{"disappear"};
      }};
  Flag IsEnableInput{this, "IsEnableInput", [this] { return Model->Hud->IsEnableInput(); }};
  Computed<float> StickAlpha{this, "StickAlpha", [this] { return AlphaOf(IsEnableInput); }};
  Computed<float> AttackStickAlpha{
      this, "AttackStickAlpha", [this] {
        return AlphaOf(IsEnableInput && (Model->Hud->AutoAimIsAvailable || Model->Hud->ManualAimIsAvailable));
      }};
  Flag HasKeyboard{this, "HasKeyboard", [this] { return !IsPhone(Services.Machine.Kind()); }};
  Text WalkKeys{this, "WalkKeys", [] { return WithKeyLabels("{W} {A} {S} {D}"); }};
  Text SwitchWeaponKey{this, "SwitchWeaponKey", [] { return WithKeyLabels("{Q}"); }};
  Flag HasShootKey{this, "HasShootKey", [this] { return HasKeyboard && Model->Hud->AutoAimIsAvailable; }};
  Computed<Vector3> ControlsScale{this, "ControlsScale",
                                  [this] { return Vector3::One * ControlsSize(Services.Machine.Kind()); }};
  // With a keyboard, no thumb has to reach the perks, and no finger pulls the sticks far. So they stand close
  // together at the edge, where they hide less of the fight.
  Computed<float> AttackStickReach{this, "AttackStickReach", [this] { return HasKeyboard ? 60 : 130; }};
  Computed<float> PerkStickReach{this, "PerkStickReach", [this] { return HasKeyboard ? 80 : 170; }};
  Computed<Vector2> Perk1Position{this, "Perk1Position",
                                  [this] { return HasKeyboard ? Vector2{-94, 492} : Vector2{-520, 540}; }};
  Computed<Vector2> Perk2Position{this, "Perk2Position",
                                  [this] { return HasKeyboard ? Vector2{-94, 298} : Vector2{-236, 630}; }};
  // Some weapons take aim before they shoot. A release during that counts as a tap, however long the press
  // was, as it would shoot nothing otherwise.
  Computed<float> AttackStickTapDelay{this, "AttackStickTapDelay",
                                      [this] { return Model->Hud->IsTakingAim ? Mathf::Infinity : 0.2f; }};
  Computed<int> MainHudPartsVisibility{this, "MainHudPartsVisibility",
                                       [this] { return Model->Hud->MainHudPartsVisibility(); }};

  // The current weapon, the other one, and the perks.
  using Part = std::shared_ptr<ReactiveObject>;
  Reactive<Part> ActiveWeapon{this, "ActiveWeapon"};
  Reactive<Part> SecondWeapon{this, "SecondWeapon"};
  Reactive<Part> PerkSlot0{this, "PerkSlot0"};
  Reactive<Part> PerkSlot1{this, "PerkSlot1"};

  // Input from the player.
  Command MoveStickAxis{this, "MoveStickAxis", [this](Vector2 axis) { Model->Hud->MoveAxis = axis; }};
  Command AttackStickAxis{this, "AttackStickAxis", [this](Vector2 axis) { Model->Hud->AttackAxis = axis; }};
  Command AttackStickHoldDeadZone{
      this, "AttackStickHoldDeadZone",
      [this](bool isHeld) { Model->Hud->UseAttackStick(isHeld ? AttackStick::Held : AttackStick::Pulled); }};
  Command OnAttackStickActivateHandler{this, "OnAttackStickActivateHandler",
                                       [this] { Model->Hud->UseAttackStick(AttackStick::Held); }};
  // A click shoots where the mouse points, a tap with a finger or a key at the nearest enemy.
  Command OnAttackStickTapHandler{this, "OnAttackStickTapHandler", [this] {
                                    MatchHud& hud = *Model->Hud();
                                    const bool isClick = HasKeyboard && hud.IsManualAim;
                                    if (isClick || hud.AutoAimIsAvailable)
                                      hud.OnTapped.OnNext(isClick ? hud.AttackAxis : Vector2{});
                                  }};
  Command OnAttackStickDeactivateHandler{this, "OnAttackStickDeactivateHandler",
                                         [this] { Model->Hud->UseAttackStick(AttackStick::Released); }};
  // The tutorial lets nobody put the minigun away, but players may have done so before it could forbid it.
  Command SwitchWeaponHandler{
      this, "SwitchWeaponHandler", [this] {
        if (Model->Hud->SwitchWeaponAvailability || Model->Hud->CurrentWeaponIndex == 0)
          Model->Hud->OnWeaponSelected.OnNext(1 - Model->Hud->CurrentWeaponIndex);
      }};

 private:
  void OnInitialize() override;
  void Open(const std::shared_ptr<MatchHud>& hud);
  SpritePtr GetMiniMapBackground() const;
  void LoadInk();
  static float AlphaOf(bool isUsable) { return isUsable ? 1 : 0.35f; }
};

}  // namespace kelpo
