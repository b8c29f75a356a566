#include "match/level/PlayerStrengthParameters.h"

#include <fmt/format.h>

#include "definitions/EnemySettings.h"

namespace kelpo {

void PlayerStrengthParameters::Initialize(int weaponLevelSum, int backpackLevelSum,
                                          const EnemySettings& settings) {
  WeaponLevelSum = weaponLevelSum;
  BackpackLevelSum = backpackLevelSum;
  EnemyHealthModifier = settings.HealthModifierFormula->Calculate(weaponLevelSum);
  EnemyDamageModifier = settings.DamageModifierFormula->Calculate(backpackLevelSum);
}

std::string PlayerStrengthParameters::ToString() const {
  return fmt::format(
      "PlayerStrengthParameters(WeaponLevelSum = {}, BackpackLevelSum = {}, EnemyHealthModifier = {}, "
      "EnemyDamageModifier = {})",
      WeaponLevelSum, BackpackLevelSum, EnemyHealthModifier, EnemyDamageModifier);
}

}  // namespace kelpo
