#pragma once

#include <cstdint>

#include "definitions/Shapes.h"
#include "protocol/Record.h"

namespace kelpo {

// Settings that don't belong to a single item or level.
struct CommonSettings {
  struct PlaceMultiplier {
    std::int32_t Place = 0;  // from 1
    Decimal Multiplier;

    RECORD(PlaceMultiplier, "Brantix.Common.StaticData.Models.CommonSettings", Place, Multiplier)
  };

  // How many enemies may chase one player, and when they give up. See EnemyTargets.cpp for the two kinds.
  struct AggrSettings {
    std::int32_t MaxPassiveEnemies = 0;
    std::int32_t MaxAggressiveEnemies = 0;
    float PlayerAggressionRadius = 0;
    std::int32_t LosePassiveTargetSeconds = 0;
    std::int32_t LoseAggressiveTargetSeconds = 0;
    float MaxPassiveEnemiesModifier = 0;  // extra passive enemies for a player with half of all points

    RECORD(AggrSettings, "Brantix.Common.StaticData.Models.CommonSettings", MaxPassiveEnemies,
           MaxAggressiveEnemies, PlayerAggressionRadius, LosePassiveTargetSeconds,
           LoseAggressiveTargetSeconds, MaxPassiveEnemiesModifier)
  };

  // The explosion of a black enemy when it dies.
  struct ExplosionEffectSettings {
    float Radius = 0;
    float Damage = 0;

    RECORD(ExplosionEffectSettings, "Brantix.Common.StaticData.Models.CommonSettings", Radius, Damage)
  };

  struct BaitPerkSettings {
    std::int32_t ExtraPassiveEnemies = 0;
    std::int32_t ExtraAggressiveEnemies = 0;
    float ReaggrRadius = 0;  // enemies within it start to chase the player at once

    RECORD(BaitPerkSettings, "Brantix.Common.StaticData.Models.CommonSettings", ExtraPassiveEnemies,
           ExtraAggressiveEnemies, ReaggrRadius)
  };

  struct HammerWeaponSettings {
    float DistanceToCenter = 0;
    float Radius = 0;
    std::int32_t StunDurationMs = 0;

    RECORD(HammerWeaponSettings, "Brantix.Common.StaticData.Models.CommonSettings", DistanceToCenter, Radius,
           StunDurationMs)
  };

  // The size of the loop that a boomerang flies.
  struct BoomerangSettings {
    float Length = 0;
    float Width = 0;

    RECORD(BoomerangSettings, "Brantix.Common.StaticData.Models.CommonSettings", Length, Width)
  };

  struct SelfGuidedWeaponSettings {
    float RotateDegreesInMs = 0.5f;

    RECORD(SelfGuidedWeaponSettings, "Brantix.Common.StaticData.Models.CommonSettings", RotateDegreesInMs)
  };

  struct LaserWeaponSettings {
    std::int32_t WarmUpTimeMs = 0;
    float MinDamage = 0;
    float MaxDamage = 0;

    RECORD(LaserWeaponSettings, "Brantix.Common.StaticData.Models.CommonSettings", WarmUpTimeMs, MinDamage,
           MaxDamage)
  };

  // Foam bullets grow while they fly, and do more damage.
  struct FoamBlasterSettings {
    float TimeTillMaxDamageMs = 0;
    float MinDamage = 0;
    float MaxDamage = 0;
    float MinRadius = 0;
    float MaxRadius = 0;

    RECORD(FoamBlasterSettings, "Brantix.Common.StaticData.Models.CommonSettings", TimeTillMaxDamageMs,
           MinDamage, MaxDamage, MinRadius, MaxRadius)
  };

  // Unused: burning follows the weapon's own attributes.
  struct FlamethrowerSettings {
    std::int32_t BurningDamageDelayMs = 0;
    float BurningDamage = 0;
    std::int32_t BurningDurationMs = 0;

    RECORD(FlamethrowerSettings, "Brantix.Common.StaticData.Models.CommonSettings", BurningDamageDelayMs,
           BurningDamage, BurningDurationMs)
  };

  struct EnemyBehaviourSettings {
    bool IsMigrationEnabled = false;  // enemies without a target wander near the collectors
    float RadiusNearSpawn = 0;
    float RadiusNearCollector = 0;
    Vector2 EnemySpawnBorderSize;  // around each player; enemies appear only inside

    RECORD(EnemyBehaviourSettings, "Brantix.Common.StaticData.Models.CommonSettings", IsMigrationEnabled,
           RadiusNearSpawn, RadiusNearCollector, EnemySpawnBorderSize)
  };

  float SpritePixelsPerUnit = 0;
  double RigScale = 0;                     // unused: each skeleton has the scale of its atlas
  List<PlaceMultiplier> PlaceMultipliers;  // of the experience
  std::int32_t MatchmakingDelay = 0;       // seconds from the announcement of a match to joining it
  Optional<AggrSettings> Aggr;
  Optional<ExplosionEffectSettings> ExplosionEffect;
  Optional<BaitPerkSettings> BaitPerk;
  Optional<HammerWeaponSettings> HammerWeapon;
  Optional<BoomerangSettings> Boomerang;
  Optional<SelfGuidedWeaponSettings> SelfGuidedWeapon;
  Optional<LaserWeaponSettings> LaserWeapon;
  Optional<FoamBlasterSettings> FoamBlaster;
  Optional<FlamethrowerSettings> Flamethrower;
  Optional<EnemyBehaviourSettings> EnemyBehaviour;

  // The change of the rating, by finishing place. A constant: servers don't send it with the definitions.
  inline static const Map<std::int32_t, std::int32_t> RatingPerPlaces{{1, 4}, {2, 2}, {3, -1}, {4, -2}};

  RECORD(CommonSettings, "Brantix.Common.StaticData.Models", SpritePixelsPerUnit, RigScale, PlaceMultipliers,
         MatchmakingDelay, Aggr, ExplosionEffect, BaitPerk, HammerWeapon, Boomerang, SelfGuidedWeapon,
         LaserWeapon, FoamBlaster, Flamethrower, EnemyBehaviour)
};

}  // namespace kelpo
