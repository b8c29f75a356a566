#include "presentation/hud/MainHUDAntiCoreProxy.h"

#include <strings.h>

#include <algorithm>
#include <vector>

#include "definitions/SkinDef.h"
#include "definitions/TrapDef.h"
#include "entities/Container.h"
#include "match/Timer.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/BlackEnemy.h"
#include "match/enemies/FatEnemy.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "presentation/MatchListener.h"
#include "presentation/ViewRules.h"
#include "presentation/hud/HudProxies.h"
#include "presentation/hud/MainHUDInputAntiCoreProxy.h"
#include "screens/hud/MainHUD.h"
#include "screens/hud/MainHUDVignette.h"
#include "ui/UIManager.h"

namespace kelpo {
namespace {

template <typename T>
const T* As(const Entity* entity) {
  return dynamic_cast<const T*>(entity);
}

// Empty if no perk was involved.
const char* PerkIcon(const Entity* reason) {
  if (As<Wall>(reason) != nullptr) return "Perks-Wall_assist";
  const auto* effect = As<StatusEffectBase>(reason);
  if (effect == nullptr) return "";
  switch (effect->Type()) {
    case StatusEffectType::Bait:
      return "Perks-Bait_assist";
    case StatusEffectType::Freeze:
      return "Perks-Freeze_assist";
    case StatusEffectType::Ink:
      return "Perks-Ink_assist";
    default:
      return "";
  }
}

const char* DeathIcon(const Entity* reason) {
  const auto isTrap = [trap = As<Trap>(reason)](const char* name) {
    return trap != nullptr && strcasecmp(trap->TrapDef().Name.c_str(), name) == 0;
  };
  if (As<FatEnemy>(reason) != nullptr) return "Icons-dead_by_electric";
  if (As<BlackEnemy>(reason) != nullptr || isTrap("FirePuddle")) return "Icons-dead_by_fire";
  const bool isPerk = As<Wall>(reason) != nullptr || As<StatusEffectBase>(reason) != nullptr;
  return isPerk || isTrap("FrostPuddle") ? "Icons-dead_by_trap" : "Icons-dead_by_zombie";
}

}  // namespace

void MainHUDAntiCoreProxy::OnStart() {
  Hud = std::make_shared<MatchHud>(*RoomIdentity);
  Create<MainHUDInputAntiCoreProxy>([this](auto& it) { it.Model = Model, it.Hud = Hud; });
  const auto& weapons = *Model->Profile->Weapons;
  for (int i = 0; i < std::min(weapons.Count(), int(Hud->Weapons.size())); ++i)
    Create<MainHUDWeaponAntiCoreProxy>([&](auto& it) { it.Model = weapons[i], it.Hud = Hud->Weapons[i]; });
  const auto& perks = *Model->Profile->Perks;
  for (int i = 0; i < std::min(perks.Count(), int(Hud->Perks.size())); ++i)
    Create<MainHUDPerkAntiCoreProxy>([&](auto& it) { it.Model = perks[i], it.Hud = Hud->Perks[i]; });
  // In the order in which they joined. The state of a running match can create them in another one.
  std::vector<Player*> players = GetAll<Player>();
  std::ranges::sort(players, {}, [](const Player* it) { return it->Node->Id; });
  for (Player* player : players) {
    Hud->Players.AddNew(Hud->Players);
    const auto& row = Hud->Players[Hud->Players.Count() - 1];
    Create<MainHUDPlayerAntiCoreProxy>([&](auto& it) { it.Model = player, it.Hud = row; });
  }
}

// Rules are called in the order of their names, so the HUD is opened before it becomes visible.
void MainHUDAntiCoreProxy::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const MainHUDAntiCoreProxy& it) {
    return std::chrono::floor<std::chrono::seconds>(Checked(it.Match->PlayTimer())->Remained()).count();
  }).Into(Hud->MatchTime);
  rules(2, [](const MainHUDAntiCoreProxy& it) {
    return it.Match->State();
  }).Do(&MainHUDAntiCoreProxy::SetMatchState);
  rules(3, [](const MainHUDAntiCoreProxy& it) {
    return !it.Model->IsDead && it.Match->State == MatchState::InProgress;
  }).Into(Hud->IsVisible);
  rules(4, [](const MainHUDAntiCoreProxy& it) {
    return it.ActivityTracker->PlayerDead;
  }).Do(&MainHUDAntiCoreProxy::ReportDeath);
  rules(5, [](const Player& it) {
    return it.StatusEffectHolder->StatusEffects();
  }).Do(&MainHUDAntiCoreProxy::UpdateStatusEffects);
  rules(6, [](const Player& it) { return it.Health / it.MaxHealth(); }).Into(Hud->CurrentPlayerHealthAmount);
  rules(7, [](const Player& it) { return it.DamageReceived; }).Do([this] {
    Hud->OnCurrentPlayerTakenDamage.OnNext(true);
  });
  rules(8, [](const Player& it) { return it.IsDead(); }).Do([this](bool isDead) {
    Hud->OnCurrentPlayerDie.OnNext(isDead);
  });
  rules(9, [](const Player& it) { return !it.CannotAct(); }).Do(&MainHUDAntiCoreProxy::UpdateStatusEffects);
  rules(10, [](const Player& it) {
    const BaseWeapon* weapon = it.CurrentWeapon();
    return weapon != nullptr && weapon->IsAimDelayInProgress;
  }).Into(Hud->IsTakingAim);
}

// Called by several rules: status effects are items of a collection, and a value computed from these doesn't
// report its changes.
void MainHUDAntiCoreProxy::UpdateStatusEffects() {
  Hud->IsInkVisible = Model->StatusEffectHolder->IsActive(StatusEffectType::Ink);
  Hud->IsEnableInput = !Model->CannotAct();
}

void MainHUDAntiCoreProxy::SetMatchState(MatchState state) {
  if (state == MatchState::Starting || state == MatchState::Finishing) Close();
  if (state != MatchState::InProgress) return;
  _display = Screens->ShowView<MainHUDViewModel>();
  if (_display != nullptr) _display->Hud = Hud;
  _vignette = Screens->ShowView<MainHUDVignetteViewModel>();
  if (_vignette == nullptr) return;
  _vignette->Hud = Hud;
  if (_display != nullptr) _vignette->Display = _display;
}

void MainHUDAntiCoreProxy::Close() {
  if (const auto display = std::exchange(_display, nullptr)) display->Dispose();
  if (const auto vignette = std::exchange(_vignette, nullptr)) vignette->Dispose();
}

void MainHUDAntiCoreProxy::ReportDeath(const DeathReason& reason) const {
  HudDeathReason death{.KillerName = "TXT_ZOMBIE_NAME",
                       .KillerIconName = "zombie",
                       .KillerPerkIconName = PerkIcon(reason.Reason),
                       .DeathReasonIconName = DeathIcon(reason.Reason)};
  if (reason.Killer != nullptr) {
    death.KillerName = reason.Killer->Info->Name;
    death.KillerIconName = reason.Killer->SkinDef().Name;
  }
  if (reason.Victim != nullptr) {
    death.VictimName = reason.Victim->Info->Name;
    death.VictimIconName = reason.Victim->SkinDef().Name;
  }
  Hud->OnPlayerDie.OnNext(death);
}

void RegisterHudProxies() {
  Types().Add<MatchListener>("KelpoView.GUI.Helpers.MatchListener");
  Types().Add<MainHUDAntiCoreProxy>("KelpoView.GUI.MainHUD.MainHUDAntiCoreProxy");
  Types().Add<MainHUDInputAntiCoreProxy>("KelpoView.GUI.MainHUD.MainHUDInputAntiCoreProxy");
  Types().Add<MainHUDWeaponAntiCoreProxy>("KelpoView.GUI.MainHUD.MainHUDWeaponAntiCoreProxy");
  Types().Add<MainHUDPerkAntiCoreProxy>("KelpoView.GUI.MainHUD.MainHUDPerkAntiCoreProxy");
  Types().Add<MainHUDPlayerAntiCoreProxy>("KelpoView.GUI.MainHUD.MainHUDPlayerAntiCoreProxy");
}

}  // namespace kelpo
