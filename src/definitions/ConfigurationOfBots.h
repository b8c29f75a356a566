#pragma once

#include "protocol/Nullable.h"

namespace kelpo {

// How a bot plays. Ranges are in arena units, times in seconds, chances and shares from 0 to 1.
struct BotParameters {
  static constexpr int UltWeaponSlot = 1;
  static constexpr int NornalWeaponSlot = 0;
  static constexpr bool ShowRangeDebug = false;
  static inline int MinKelposToPassOnNearestCollector = 3;

  float MinKelposCountToPass = 0.1f;
  float MaxKelposCountToPass = 1.0f;
  float SearchKelposRange = 5.0f;
  float WeaponScatterChance = 0.5f;
  float WeaponShotFrequency = 1.5f;
  float WeaponShotScatterMin = 30;
  float WeaponShotScatterMax = 60;
  float ShootingTimeMax = 1.0f;
  float PerkUseRange = 2.0f;
  int PerkCooldown = 4;
  float SearchCollectorRange = 5.0f;
  float PerkProbability = 0.5f;
  float EnemyRunRange = 3.2f;
  int MinPerkSlots = 2;
  int MaxPerkSlots = 4;
  float HealthToCollect = 0.7f;
  float BulletsToCollect = 0.7f;
  int EnemiesCountToUseUlti = 3;
  float EnemiesRangeToUseUlti = 3.0f;
  bool ShootSkillsWithUlti = true;
};

// The parts that names of bots are made of.
struct BotNames {
  List<String> NameA;
  List<String> NameB;
  List<String> NameC;
};

struct BotConfig {
  kelpo::BotNames BotNames;
  List<BotParameters> ParametersByLevels = Empty;
  BotParameters BotForDisconnectedUserParameters;
};

}  // namespace kelpo
