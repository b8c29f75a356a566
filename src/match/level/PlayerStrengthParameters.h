#pragma once

#include "protocol/Record.h"

namespace kelpo {

struct EnemySettings;

// How much stronger the enemies are because of the players' equipment.
struct PlayerStrengthParameters {
  std::int32_t WeaponLevelSum = 0;
  std::int32_t BackpackLevelSum = 0;
  float EnemyHealthModifier = 1;
  float EnemyDamageModifier = 1;

  void Initialize(int weaponLevelSum, int backpackLevelSum, const EnemySettings& settings);
  std::string ToString() const;

  RECORD(PlayerStrengthParameters, "KelpoLogic.Models.Match", WeaponLevelSum, BackpackLevelSum,
         EnemyHealthModifier, EnemyDamageModifier)
  friend bool operator==(const PlayerStrengthParameters&, const PlayerStrengthParameters&) = default;
};

}  // namespace kelpo
