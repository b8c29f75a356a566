#include "presentation/hud/MainHUDInputAntiCoreProxy.h"

#include "definitions/Configuration.h"
#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/ViewRules.h"

namespace kelpo {

void MainHUDInputAntiCoreProxy::OnStart() {
  const auto follow = [this](const auto& stream, auto action) {
    stream.Subscribe([this, action](const auto& it) { Try(*this, [&] { action(it); }); })
        .AddTo(_subscriptions);
  };
  follow(When(Hud->MoveAxis), [this](Vector2 axis) { Input().WalkAxis = axis; });
  follow(When(Hud->AttackAxis), [this](Vector2 axis) { Input().DirectionAxis = axis; });
  follow(When(Hud->IsAutoAim), [this](bool isHeld) { Input().IsAutoAimHeld = isHeld; });
  follow(When(Hud->IsManualAim), [this](bool isAiming) { Input().IsManualAiming = isAiming; });
  follow(Hud->OnTapped, [this](Vector2 direction) {
    if (Hud->IsPressUsed) return;
    Input().TapDirection = direction;
    _ticksForTap = GlobalConfiguration::Shared().ServerFps;
    TapWhenReady();
  });
  follow(Hud->OnWeaponSelected, [this](int index) { SelectWeapon(index); });
  follow(Hud->OnCleared, [this](bool) {
    _ticksForTap = 0;
    Input().Clear();
  });
  for (int slot = 0; slot < int(Hud->Perks.size()); ++slot) {
    const HudPerk& perk = *Hud->Perks[std::size_t(slot)];
    follow(When(perk.Axis), [this, slot](Vector2 axis) {
      if (axis.Magnitude() > 0) Input().CurrentActivePerk = std::int8_t(slot);
    });
    follow(perk.ApplyOrCancel, [this, slot](bool isApplied) { ReleasePerk(slot, isApplied); });
  }
}

void MainHUDInputAntiCoreProxy::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const Player& it) {
    return it.Profile->Input->CurrentWeapon();
  }).Do(&MainHUDInputAntiCoreProxy::SelectWeapon);
}

void MainHUDInputAntiCoreProxy::ClientPostUpdate() {
  Hud->IsPressUsed |= Input().ShootWasMade;
  Input().CurrentWeapon = Hud->CurrentWeaponIndex;  // SelectWeapon may have waited for this tick
  TapWhenReady();
}

// A tap during the pause between two shots counts as soon as the weapon can shoot again. After a second, the
// player would no longer expect it.
void MainHUDInputAntiCoreProxy::TapWhenReady() {
  if (_ticksForTap == 0) return;
  --_ticksForTap;
  if (!IsReadyForTap()) return;
  _ticksForTap = 0;
  Input().TappedInLastFrame = true;
}

bool MainHUDInputAntiCoreProxy::IsReadyForTap() const {
  const BaseWeapon* weapon = Model->CurrentWeapon();
  return weapon != nullptr && weapon->IsReadyForTap() && !Model->CannotAct();
}

Input& MainHUDInputAntiCoreProxy::Input() const { return *Model->Profile->Input; }

void MainHUDInputAntiCoreProxy::SelectWeapon(int index) {
  const auto& weapons = *Model->Profile->Weapons;
  if (index < 0 || index >= weapons.Count()) return;
  const BaseWeapon& weapon = *weapons[index];
  if (weapon.WeaponDef().IsUltimate && weapon.IsEmpty()) return Hud->OnNotEnoughBullets.OnNext(true);
  if (!Hud->CurrentWeaponIndex.Set(index)) return;
  _ticksForTap = 0;
  // A press belongs to the weapon that the player held when it began. So they keep that weapon until the next
  // tick, which makes the shot. If it can't shoot then, the release isn't a tap for the other weapon.
  if (Model->IsUsingWeapon() && !Hud->IsPressUsed) {
    Hud->IsPressUsed = !IsReadyForTap();
  } else {
    Input().CurrentWeapon = index;
  }
}

void MainHUDInputAntiCoreProxy::ReleasePerk(int slot, bool isApplied) {
  const auto& perks = *Model->Profile->Perks;
  if (isApplied && slot < perks.Count()) {
    const Vector2 way = Hud->Perks.at(std::size_t(slot))->Axis() * perks[slot]->Distance();
    Input().ApplyPerk.Call({std::uint8_t(slot), Model->Position() + way});
  }
  Input().CurrentActivePerk = -1;
}

}  // namespace kelpo
