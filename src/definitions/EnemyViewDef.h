#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// How a kind of enemy looks, sounds and times its moves. The match makes a black enemy of the Name "Black", a
// fat one of "Fat" and a plain one of any other.
struct EnemyViewDef : BaseDef {
  struct EnemyAnimations {
    String Attack = "attack";
    String Damage = "damage";
    String Death = "death";
    String Idle = "idle";
    String SlowWalk = "slow_walk";
    String Aggr = "agro";
    List<String> Walks;

    RECORD(EnemyAnimations, "Brantix.Common.StaticData.Models.EnemyViewDef", Attack, Damage, Death, Idle,
           SlowWalk, Aggr, Walks)
  };

  Optional<EnemyAnimations> Animations;
  float WalkReferenceSpeed = 1;
  float ColliderRadius = 0;  // before scaling
  float Scale = 1;
  std::int32_t DeathDelay = 0;  // milliseconds from dying to the enemy's removal
  Optional<kelpo::Polygon> Polygon;
  float HitDelayRatio = 0;  // the part of the attack animation after which the hit lands
  std::int32_t AttackAnimationDurationMs = 0;
  std::int32_t DamageAnimationDurationMs = 0;
  float AoeEffectRadius = 0;  // above 0: the radius that the drawn attack effect has
  String AttackSound = "ZombieAttack";
  String DeathSound = "ZombieDeath";
  Array<String> SoundResourceId = {"sounds_zombies_simple"};
  std::int32_t AppearAnimationDurationMs = 0;
  bool HasAttackEffectRig = false;

  RECORD(EnemyViewDef, "Brantix.Common.StaticData.Models", Id, Name, Animations, WalkReferenceSpeed,
         ColliderRadius, Scale, DeathDelay, Polygon, HitDelayRatio, AttackAnimationDurationMs,
         DamageAnimationDurationMs, AoeEffectRadius, AttackSound, DeathSound, SoundResourceId,
         AppearAnimationDurationMs, HasAttackEffectRig)
};

}  // namespace kelpo
