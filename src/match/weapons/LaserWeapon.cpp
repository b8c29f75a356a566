#include "match/weapons/LaserWeapon.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "entities/ListenerContext.h"
#include "match/enemies/Enemy.h"
#include "match/weapons/LineOfFire.h"

namespace kelpo {

void LaserWeapon::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const LaserWeapon& weapon) { return weapon.CooldownDelay->IsFinished(); })
      .OfRuleName("Rule_LaserWeapon_1")
      .RunNewValue([this](bool finished) {
        if (finished) StartUsingTime = TimersService->GameNow;
      });
}

void LaserWeapon::PerformShoot() {
  const LineOfFire line(*World, Position(), Position() + Direction() * ShootDistance());
  if (!line.HasObstacle && !line.Enemies.empty()) Hit(*line.Enemies.front(), CalculateDamage());
}

float LaserWeapon::CalculateDamage() const {
  const CommonSettings::LaserWeaponSettings& settings =
      *BaseDataFacade::Instance().CommonSettings->LaserWeapon;
  const auto elapsed = std::chrono::duration<float, std::milli>(TimersService->GameNow() - StartUsingTime());
  const float warmUp = elapsed.count() == 0 ? 0 : elapsed.count() / float(settings.WarmUpTimeMs);
  return DamageMultiplier() * Mathf::Lerp(settings.MinDamage, settings.MaxDamage, warmUp);
}

}  // namespace kelpo
