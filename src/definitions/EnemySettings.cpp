#include "definitions/EnemySettings.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "definitions/BaseDataFacade.h"
#include "foundation/Mathf.h"
#include "protocol/Form.h"

namespace kelpo {
namespace {

// The last multiplier also applies to all later waves.
float GetWaveMultiplier(const EnemySettings& settings, int waveNumber) {
  const auto& multipliers = settings.WaveMultipliers;
  if (multipliers.empty()) return 1;
  const int last = static_cast<int>(multipliers.size());
  return multipliers[std::clamp(waveNumber, 1, last) - 1];
}

template <typename T>
const T& FirstWithId(const List<T>& list, std::int32_t id) {
  for (const T& item : list) {
    if (item.Id == id) return item;
  }
  throw std::out_of_range(fmt::format("There is no {} with the id {}.", FormOf<T>().ShortName(), id));
}

}  // namespace

float EnemyModifierFormula::Calculate(std::int32_t levelSum) const {
  const auto x = static_cast<float>(levelSum);
  return C + (B * x + (A * x) * x);
}

const kelpo::EnemyViewDef& EnemySubType::EnemyViewDef() const {
  return BaseDataFacade::Instance().EnemyViewDefs[EnemyViewDefId];
}

const kelpo::ChestDef& EnemySubType::ChestDef() const {
  return BaseDataFacade::Instance().ChestDefs[ChestDefId];
}

float EnemySubType::GetMaxHealth(const EnemySettings& settings, int waveNumber) const {
  return settings.BasicEnemyStats->MaxHealth * StatsMultipliers->MaxHealthMultiplier *
         GetWaveMultiplier(settings, waveNumber);
}

float EnemySubType::GetMaxSpeed(const EnemySettings& settings, int waveNumber) const {
  return settings.BasicEnemyStats->MaxSpeed * StatsMultipliers->MaxSpeedMultiplier *
         GetWaveMultiplier(settings, waveNumber);
}

float EnemySubType::GetDamagePerHit(const EnemySettings& settings, int waveNumber) const {
  return settings.BasicEnemyStats->DamagePerHit * StatsMultipliers->DamagePerHitMultiplier *
         GetWaveMultiplier(settings, waveNumber);
}

std::int32_t EnemySubType::GetAttackDelay(const EnemySettings& settings, int /*waveNumber*/) const {
  return Mathf::ToInt(static_cast<float>(settings.BasicEnemyStats->HitCooldownMs) /
                      StatsMultipliers->HitCooldownMultiplier);
}

float EnemySubType::GetRange(const EnemySettings& settings, int /*waveNumber*/) const {
  return settings.BasicEnemyStats->Range * StatsMultipliers->RangeMultiplier;
}

std::string EnemySubType::FormatStatsString(const EnemySettings& settings, int waveNumber) const {
  return fmt::format("{} MaxHealth: {} Speed: {} Damage: {} AttackDelay: {}, Range: {}", Name,
                     GetMaxHealth(settings, waveNumber), GetMaxSpeed(settings, waveNumber),
                     GetDamagePerHit(settings, waveNumber), GetAttackDelay(settings, waveNumber),
                     GetRange(settings, waveNumber));
}

const EnemySubType& EnemySettings::GetEnemySubType(std::int32_t enemyTypeId,
                                                   std::int32_t enemySubTypeId) const {
  return FirstWithId(FirstWithId(EnemyTypes, enemyTypeId).SubTypes, enemySubTypeId);
}

std::int32_t EnemySettings::GetSpawnZoneCapacity(EnemySpawnZoneSize size) const {
  const std::string name = NameOf(size);
  if (const std::int32_t* capacity = SpawnZoneSizes.Find(name)) return *capacity;
  throw std::invalid_argument(fmt::format("Cannot map spawn zone type \"{}\" to capacity.", name));
}

}  // namespace kelpo
