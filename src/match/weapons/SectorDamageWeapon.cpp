#include "match/weapons/SectorDamageWeapon.h"

#include "entities/Container.h"
#include "match/enemies/Enemy.h"

namespace kelpo {

void SectorDamageWeapon::PerformShoot() {
  const Circle around{Position(), ShootDistance()};
  const float damage = Damage() * DamageMultiplier();
  const float throwOff = ThrowOffVelocity();
  for (Enemy* enemy : GetAll<Enemy>()) {
    const Circle body{enemy->Position, enemy->Radius()};
    if (!body.IntersectsSector(around, Direction(), ShootScatter())) continue;
    Hit(*enemy, damage, throwOff > 0 && !enemy->CannotAct());
    if (throwOff <= 0 || !enemy->CanReceiveDamage()) continue;
    enemy->ThrowingForce = (enemy->Position() - Position()).Normalized() * throwOff;
    enemy->ThrowingDecelerationVelocity = ThrowOffDecelerationVelocity();
  }
  if (DamageEmitted) DamageEmitted(damage);
}

}  // namespace kelpo
