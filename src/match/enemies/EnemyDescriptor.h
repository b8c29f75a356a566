#pragma once

#include "protocol/Record.h"

namespace kelpo {

// Identifies a kind of enemy in the level's EnemySettings.
struct EnemyDescriptor {
  std::int32_t EnemyTypeId = 0;
  std::int32_t EnemySubTypeId = 0;

  RECORD(EnemyDescriptor, "KelpoLogic.Models.Match.SpawnZones", EnemyTypeId, EnemySubTypeId)
  friend bool operator==(const EnemyDescriptor&, const EnemyDescriptor&) = default;
};

}  // namespace kelpo
