#include "presentation/hud/HudProxies.h"

#include "definitions/SkinDef.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/players/ProfileData.h"
#include "presentation/ViewRules.h"

namespace kelpo {

void MainHUDWeaponAntiCoreProxy::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const BaseWeapon& it) { return it.WeaponDef().Info->Icon; }).Into(Hud->IconName);
  rules(2, [](const BaseWeapon& it) { return it.UnlimitedAmmo() ? -1 : it.Ammo(); }).Into(Hud->AmmoCount);
}

// A perk that isn't cooling down has the progress 1.
void MainHUDPerkAntiCoreProxy::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const PerkBase& it) {
    return it.IsReloading() ? it.CooldownTimer->Progress() : 1;
  }).Into(Hud->CooldownProgress);
  rules(2, [](const PerkBase& it) { return it.IsReloading(); }).Into(Hud->IsCooldown);
  rules(3, [](const PerkBase& it) { return it.PerkDef().Info->Icon; }).Into(Hud->IconName);
  rules(4, [](const PerkBase& it) { return it.Distance(); }).Into(Hud->Distance);
}

void MainHUDPlayerAntiCoreProxy::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) { return it.Profile->Info->Name(); }).Into(Hud->Name);
  rules(2, [](const Player& it) { return it.Profile->SkinDef().Name; }).Into(Hud->SkinName);
  rules(3, [](const Player& it) { return it.Profile->Results->Score(); }).Into(Hud->Scores);
  rules(4, [](const MainHUDPlayerAntiCoreProxy& it) {
    return it.Model == nullptr || it.Model->IsDead;
  }).Into(Hud->IsDie);
  rules(5, [](const Player& it) {
    return it.Profile->State == ProfileState::NotInGame;
  }).Into(Hud->IsDisconnected);
  rules(6, [](const Player& it) { return it.Profile->IsCurrent(); }).Into(Hud->IsCurrentPlayer);
}

}  // namespace kelpo
