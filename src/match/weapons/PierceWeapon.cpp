#include "match/weapons/PierceWeapon.h"

#include "match/enemies/Enemy.h"
#include "match/weapons/LineOfFire.h"

namespace kelpo {

void PierceWeapon::PerformShoot() {
  const LineOfFire line(*World, Position(), Position() + Direction() * ShootDistance());
  for (Enemy* enemy : line.Enemies) Hit(*enemy, DamageMultiplier() * Damage());
}

}  // namespace kelpo
