#include "presentation/players/PlayerViewInformer.h"

#include <algorithm>

#include "engine/picture/SortingGroup.h"
#include "foundation/ParseColor.h"
#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/WeaponClipController.h"
#include "presentation/players/PlayerView.h"
#include "screens/IconHelper.h"

namespace kelpo {

void PlayerViewInformer::OnStart() {
  Widget->AttachToPlayerTransform(PlayerView->Place());
  Widget->IsCurrentPlayer = PlayerView->IsCurrent();
  if (!PlayerView->IsCurrent()) return;
  // Above the others', so that players find their own figure.
  Object().GetOrAdd<SortingGroup>().SortingOrder = 6;
  if (Hud != nullptr) FollowControls();
}

void PlayerViewInformer::FollowControls() {
  const MatchHud& hud = *Hud->Hud;
  for (std::size_t i = 0; i < hud.Perks.size(); ++i) {
    const HudPerk& perk = *hud.Perks[i];
    When(perk.Axis).Subscribe([this, i](Vector2 axis) { AimPerk(int(i), axis); }).AddTo(Alive);
    perk.ApplyOrCancel.Subscribe([this](bool) { Widget->HidePerk(); }).AddTo(Alive);
  }
  hud.OnNotEnoughBullets.Subscribe([this](bool) { Say(PlayerInformerMessageType::NoBullets, "NO BULLETS"); })
      .AddTo(Alive);
}

void PlayerViewInformer::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  if (PlayerView->IsCurrent()) {
    rules(1, [](const Player& it) { return it.CurrentWeapon(); }).Do(&PlayerViewInformer::ShowClips);
    rules(2, [](const PlayerViewInformer& it) {
      return it.ActivityTracker->ScoreChanged;
    }).Do(&PlayerViewInformer::ShowScore);
    rules(3, [](const PlayerViewInformer& it) {
      return it.ActivityTracker->PlayerDead;
    }).Do(&PlayerViewInformer::ShowDeath);
  } else {
    rules(4, [](const PlayerViewInformer& it) {
      return it.Model == nullptr ? -1 : int(it.Model->Profile->Input->CurrentActivePerk());
    }).Do(&PlayerViewInformer::ShowPerk);
  }
  rules(5, [](const Player& it) { return it.Profile->Info->Name(); }).Do([this](const std::string& name) {
    Widget->Name = name.empty() ? "NOOB" : name;
  });
  rules(6, [](const Player& it) { return it.Kelpos(); }).Do([this](int count) {
    Widget->CurrentKelposCount = count;
  });
  rules(7, [](const Player& it) { return it.Profile->KelpoCapacity(); }).Do([this](int count) {
    Widget->MaxKelposCount = count;
  });
  rules(8, [](const Player& it) { return it.Health / it.MaxHealth(); }).Do([this](float part) {
    Widget->Health->FillAmount = part;
  });
  // The informer is hidden until the player is shown again, because the view stays where the player died.
  rules(9, [](const PlayerViewInformer& it) {
    return it.Model != nullptr && it.PlayerView->IsEnabled;
  }).Do([this](bool isShown) {
    Object().SetActive(isShown);
    if (isShown) Widget->Messages->Clear();  // they are from before the respawn
  });
}

// Weapons

void PlayerViewInformer::OnUpdate() {
  if (!PlayerView->IsCurrent()) return;
  ShowClips();
  WarnIfOutOfAmmo();
}

void PlayerViewInformer::ShowClips() {
  const BaseWeapon* weapon = Model->CurrentWeapon();
  PlayerInformerClipsWidget& clips = *Widget->Clips();
  const bool isUltimate = weapon != nullptr && weapon->WeaponDef().IsUltimate;
  clips.IsStandardWeapon = !isUltimate;
  if (isUltimate) {
    clips.ClipsCount = 1;
    clips.FilledClipsCount = float(weapon->Ammo) / float(std::max(weapon->MaxAmmo(), 1));
    clips.StopShaking();
  } else if (weapon != nullptr) {  // a weapon without clips always shows a full one
    clips.ClipsCount = weapon->ClipCells();
    clips.FilledClipsCount =
        weapon->ClipController != nullptr ? weapon->ClipController->FilledCellsCount() : 1;
  } else {
    clips.ClipsCount = 0;
    clips.FilledClipsCount = 0;
  }
}

void PlayerViewInformer::WarnIfOutOfAmmo() {
  const Input& input = *Model->Profile->Input;
  if (!input.TappedInLastFrame && !input.IsAutoAimHeld && !input.IsManualAiming) return;
  PlayerInformerClipsWidget& clips = *Widget->Clips();
  if (clips.IsStandardWeapon) return clips.FilledClipsCount < 1 ? clips.Shake() : clips.StopShaking();
  const BaseWeapon* weapon = Model->CurrentWeapon();
  if (weapon == nullptr) return;
  const int ammo = weapon->Ammo;
  if (std::exchange(_lastAmmo, ammo) != ammo && ammo < 1)
    Say(PlayerInformerMessageType::NoBullets, "NO BULLETS");
}

// Perks

void PlayerViewInformer::ShowPerk(int index) {
  const auto& perks = *Model->Profile->Perks;
  if (index < 0 || index >= perks.Count()) return Widget->HidePerk();
  const PerkBase& perk = *perks[index];
  const std::string icon = IconHelper::FullSpriteName(perk.PerkDef().Info->Icon + "_assist");
  if (const auto sprite = Assets->Find<Sprite>("atlases_mainhud/" + icon))
    Widget->ShowPerk(sprite, perk.Distance(), perk.Radius(),
                     ParseColor(perk.PerkDef().FlyingEffectColor).value_or(Color()));
}

void PlayerViewInformer::AimPerk(int index, Vector2 axis) {
  const bool isAimed = axis.Magnitude() > 0.001f;
  if (isAimed != Widget->IsPerkVisible()) ShowPerk(isAimed ? index : -1);
  Widget->PerkArc->UpdateArc(axis);
}

// Messages

void PlayerViewInformer::ShowScore(const ActivityScoreInfo& info) {
  const NetId own = Model->Profile->NetId;
  if (own.Id >= 0 && own == info.NetId)
    Say(PlayerInformerMessageType::AddedBattlePoints, "+" + std::to_string(info.Value));
}

void PlayerViewInformer::ShowDeath(const DeathReason& reason) {
  if (reason.Killer == Model->Profile()) Say(PlayerInformerMessageType::KillAssist, "TRAP");
}

void PlayerViewInformer::Say(PlayerInformerMessageType type, const std::string& text) {
  Widget->Messages->ShowMessage(type, text, *Rnd);
}

}  // namespace kelpo
