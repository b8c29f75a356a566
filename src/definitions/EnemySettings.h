#pragma once

#include <string>

#include "definitions/BaseDef.h"

namespace kelpo {

struct ChestDef;
struct EnemySettings;
struct EnemyViewDef;

ENUMERATION(EnemySpawnZoneSize, "Brantix.Common.StaticData.Models.Enemies", Small = 1, Medium, Large)

// The basic stats of all enemies of a level.
struct BasicEnemyStats {
  float MaxHealth = 0;
  float MaxSpeed = 0;
  std::int32_t HitCooldownMs = 0;
  float DamagePerHit = 0;
  float Range = 0;

  RECORD(BasicEnemyStats, "Brantix.Common.StaticData.Models.Enemies", MaxHealth, MaxSpeed, HitCooldownMs,
         DamagePerHit, Range)
};

// The factors by which one kind of enemy changes the basic stats. HitCooldownMultiplier is a divisor: with a
// higher one, the enemy hits more often.
struct BasicEnemyStatsMultipliers {
  float MaxHealthMultiplier = 0;
  float MaxSpeedMultiplier = 0;
  float HitCooldownMultiplier = 0;
  float DamagePerHitMultiplier = 0;
  float RangeMultiplier = 0;

  RECORD(BasicEnemyStatsMultipliers, "Brantix.Common.StaticData.Models.Enemies", MaxHealthMultiplier,
         MaxSpeedMultiplier, HitCooldownMultiplier, DamagePerHitMultiplier, RangeMultiplier)
};

// How much stronger enemies are if the levels of the players' equipment add up to x: C + B x + A x².
struct EnemyModifierFormula {
  float A = 0;
  float B = 0;
  float C = 0;

  float Calculate(std::int32_t levelSum) const;

  RECORD(EnemyModifierFormula, "Brantix.Common.StaticData.Models.Enemies", A, B, C)
};

// One kind of enemy.
struct EnemySubType : BaseDef {
  std::int32_t Weight = 0;
  std::int32_t EnemyViewDefId = 0;
  List<String> ViewSkinNames = Empty;  // empty: any skin of the skeleton
  Optional<BasicEnemyStatsMultipliers> StatsMultipliers;
  std::int32_t ChestDefId = 0;  // opened where the enemy dies
  bool SplashAttack = false;    // hits every player in range
  bool AttackOnHit = false;     // strikes back when hit
  std::int32_t AttackOnHitDelayMs = 0;

  const kelpo::EnemyViewDef& EnemyViewDef() const;
  const kelpo::ChestDef& ChestDef() const;

  // The stats in a wave, counted from 1.
  float GetMaxHealth(const EnemySettings& settings, int waveNumber) const;
  float GetMaxSpeed(const EnemySettings& settings, int waveNumber) const;
  float GetDamagePerHit(const EnemySettings& settings, int waveNumber) const;
  std::int32_t GetAttackDelay(const EnemySettings& settings, int waveNumber) const;
  float GetRange(const EnemySettings& settings, int waveNumber) const;

  std::string FormatStatsString(const EnemySettings& settings, int waveNumber) const;

  RECORD(EnemySubType, "Brantix.Common.StaticData.Models.Enemies", Id, Name, Weight, EnemyViewDefId,
         ViewSkinNames, StatsMultipliers, ChestDefId, SplashAttack, AttackOnHit, AttackOnHitDelayMs)
};

// A group of enemy kinds. Weight decides its share of every wave. With MultiWave, the share is a mix of all
// its kinds, in the listed waves or, if none is listed, in every wave. Otherwise the share is a single kind,
// chosen at random.
struct EnemyType : BaseDef {
  std::int32_t Weight = 0;
  bool MultiWave = false;
  List<std::int32_t> MultiWaveNumbers = Empty;
  List<EnemySubType> SubTypes;

  RECORD(EnemyType, "Brantix.Common.StaticData.Models.Enemies", Id, Name, Weight, MultiWave, MultiWaveNumbers,
         SubTypes)
};

// The enemies of a level; the id is the level's.
struct EnemySettings {
  std::int32_t Id = 0;
  std::int32_t MaxEnemies = 0;  // alive or waiting in spawn zones
  std::int32_t WaveCount = 0;
  std::int32_t WaveDelayInSeconds = 0;
  Map<String, std::int32_t> SpawnZoneSizes;  // the capacity of a zone, by the name of its size
  Optional<kelpo::BasicEnemyStats> BasicEnemyStats;
  List<EnemyType> EnemyTypes;
  List<float> WaveMultipliers;              // for health, speed and damage; the last one also for later waves
  std::int32_t MinEnemiesWaveTrigger = -1;  // starts the next wave early if this few are left; negative: off
  std::int32_t SpawnDelayMs = 0;
  Optional<EnemyModifierFormula> HealthModifierFormula;  // x: the sum of the players' weapon levels
  Optional<EnemyModifierFormula> DamageModifierFormula;  // x: the sum of the players' backpack levels

  const EnemySubType& GetEnemySubType(std::int32_t enemyTypeId, std::int32_t enemySubTypeId) const;
  std::int32_t GetSpawnZoneCapacity(EnemySpawnZoneSize size) const;

  RECORD(EnemySettings, "Brantix.Common.StaticData.Models.Enemies", Id, MaxEnemies, WaveCount,
         WaveDelayInSeconds, SpawnZoneSizes, BasicEnemyStats, EnemyTypes, WaveMultipliers,
         MinEnemiesWaveTrigger, SpawnDelayMs, HealthModifierFormula, DamageModifierFormula)
};

}  // namespace kelpo
