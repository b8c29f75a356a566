#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

#include "entities/Container.h"
#include "match/PhysicsHelpers.h"
#include "match/perks/PerkBase.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibWorld.h"

namespace kelpo {

void TutorialMatchScenarioManager::Reset() {
  HasNormalWeapon = false;
  HasUltWeapon = false;
  DestroyPhysicsBodies();
  AutoAim = false;
  ManualAim = false;
  IsUltAmmoQuantityInfinite = true;
}

void TutorialMatchScenarioManager::SetHasWeapon(bool hasNormalWeapon, bool hasUltWeapon) {
  HasNormalWeapon = hasNormalWeapon;
  HasUltWeapon = hasUltWeapon;
  PickupWeaponSignal.Call({hasNormalWeapon, hasUltWeapon});
}

void TutorialMatchScenarioManager::SetAttackStyle(bool autoAim, bool manualAim) {
  AutoAim = autoAim;
  ManualAim = manualAim;
  AttackStyleSignal.Call({autoAim, manualAim});
}

void TutorialMatchScenarioManager::SetSwitchWeaponAvailability(bool isAvailable) {
  SwitchWeaponAvailability = isAvailable;
  SwitchWeaponAvailabilitySignal.Call(isAvailable);
}

void TutorialMatchScenarioManager::SetSwitchWeaponVisibility(bool isVisible) {
  SwitchWeaponVisibility = isVisible;
  SwitchWeaponVisibilitySignal.Call(isVisible);
}

// The HUD has the perks in the opposite order.
void TutorialMatchScenarioManager::SetPerksVisibility(bool perk1, bool perk2) {
  Perks1Visibility = perk1;
  Perks2Visibility = perk2;
  PerksVisibilitySignal.Call({perk2, perk1});
}

void TutorialMatchScenarioManager::SetPerksCooldown(float ms, bool resetCooldown) {
  for (Player* player : GetAll<Player>()) {
    if (player->NetPlayerOwner() < 0) continue;
    for (PerkBase* perk : *player->Profile->Perks) perk->SetCooldown(Mathf::ToInt(ms), resetCooldown);
  }
}

void TutorialMatchScenarioManager::CreatePhysicsBodies(const std::vector<Vector2>& vertices) {
  const Polygon& door = _doors.emplace_back(vertices);
  _physicsBodies.push_back(&CreatePolygonBody(*QuibWorld, this, true, Vector2::Zero, door, true));
}

void TutorialMatchScenarioManager::DestroyPhysicsBodies() {
  for (QuibBody* body : _physicsBodies) QuibWorld->DestroyBody(body);
  _physicsBodies.clear();
  _doors.clear();
}

void TutorialMatchScenarioManager::FollowPhysicsBodies(const TutorialMatchScenarioManager& server) {
  if (_doors == server._doors) return;
  DestroyPhysicsBodies();
  for (const Polygon& door : server._doors) CreatePhysicsBodies(door.Points);
}

void TutorialMatchScenarioManager::Step() {
  for (Player* player : GetAll<Player>()) {
    if (player->NetPlayerOwner() < 0 || !player->IsUsingWeapon()) continue;
    for (BaseWeapon* weapon : *player->Profile->Weapons) weapon->Refill(weapon->MaxAmmo());
  }
}

}  // namespace kelpo
