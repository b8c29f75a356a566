#include "match/weapons/HammerWeapon.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "entities/Container.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/players/Player.h"

namespace kelpo {
namespace {

const CommonSettings::HammerWeaponSettings& Hammer() {
  return *BaseDataFacade::Instance().CommonSettings->HammerWeapon;
}

}  // namespace

float HammerWeapon::Range() const { return Hammer().Radius; }

void HammerWeapon::PerformShoot() {
  const Vector2 center = Position() + Direction() * Hammer().DistanceToCenter;
  for (Enemy* enemy : GetAll<Enemy>()) {
    if (Vector2::Distance(center, enemy->Position) >= Hammer().Radius) continue;
    Hit(*enemy, Damage() * DamageMultiplier());
    enemy->StatusEffectHolder->ApplyStatusEffect(*Player, StatusEffectType::Stun, Hammer().StunDurationMs);
  }
}

}  // namespace kelpo
