#include "screens/hud/MainHUD.h"

namespace kelpo {

void MainHUDModel::OnInitialize() {
  const auto feed = [this](const std::shared_ptr<MatchHud>& hud) {
    hud->OnPlayerDie.Subscribe([this](const HudDeathReason& reason) { AddDeath(reason); }).AddTo(Alive);
  };
  Follow(Hud).Subscribe(feed).AddTo(Alive);
}

void MainHUDModel::OnDispose() {
  Hud->Clear();
  DeathReasons.Dispose();
}

void MainHUDModel::AddDeath(const HudDeathReason& reason) {
  Run(_services.Routines, RemoveLater(DeathReasons.AddNew(reason)));
}

Coroutine MainHUDModel::RemoveLater(MainHUDDeathReasonModel& death) {
  co_yield DelayForDestroy;
  const auto self = death.shared_from_this();
  DeathReasons.Remove(death);
  death.Dispose();
}

void MainHUDViewModel::OnInitialize() {
  Show(Model->DeathReasons, DeathReasons);
  Follow(Model->Hud).Subscribe([this](const auto& hud) { Open(hud); }).AddTo(Alive);
}

void MainHUDViewModel::Open(const std::shared_ptr<MatchHud>& hud) {
  Show(hud->Players, Players);
  PerkSlot0 = std::make_shared<MainHUDPerkViewModel>(hud->Perks[0], hud, Services);
  PerkSlot1 = std::make_shared<MainHUDPerkViewModel>(hud->Perks[1], hud, Services);
  const auto hold = [this, first = std::make_shared<MainHUDWeaponViewModel>(hud->Weapons[0], Services),
                     second =
                         std::make_shared<MainHUDWeaponViewModel>(hud->Weapons[1], Services)](int index) {
    ActiveWeapon = index == 0 ? first : second;
    SecondWeapon = index == 0 ? second : first;
  };
  Follow(hud->CurrentWeaponIndex).Subscribe(hold).AddTo(Alive);
  When(hud->IsInkVisible).Subscribe([this](bool) { LoadInk(); }).AddTo(Alive);
  When(hud->IsVisible).Subscribe([this](bool isVisible) { IsShown = isVisible; }).AddTo(Alive);
}

SpritePtr MainHUDViewModel::GetMiniMapBackground() const {
  if (LocationId == 0) return nullptr;
  const std::string id = FormatText("textures_scenes_{0}_base_minimap", {LocationId()});
  return Sprite::Whole(Services.Resources.GetFromCacheOrFail<Texture>(id));
}

void MainHUDViewModel::LoadInk() {
  if (PerkOverlayRigResult() != nullptr) return;
  LoadRig(PerkOverlayRigResult, StaticRigSkeletonDescriptor::FromResourceId("rigs_effects_overlays_ink"));
}

}  // namespace kelpo
