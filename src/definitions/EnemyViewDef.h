#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// The looks, sounds and timing of a kind of enemy. Name decides its class in a match: "Black" is a
// BlackEnemy, "Fat" a FatEnemy, anything else an Enemy.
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
  float AoeEffectRadius = 0;  // of the attack effect as drawn, to scale it to the range; 0: not scaled
  String AttackSound = "ZombieAttack";
  String DeathSound = "ZombieDeath";
  Array<String> SoundResourceId = {"sounds_zombies_simple"};
  std::int32_t AppearAnimationDurationMs = 0;
  bool HasAttackEffectRig = false;

  std::string BodySkeleton() const { return "rigs_enemies_" + Name + "_body"; }
  std::string AttackSkeleton() const { return "rigs_enemies_" + Name + "_attack"; }

  RECORD(EnemyViewDef, "Brantix.Common.StaticData.Models", Id, Name, Animations, WalkReferenceSpeed,
         ColliderRadius, Scale, DeathDelay, Polygon, HitDelayRatio, AttackAnimationDurationMs,
         DamageAnimationDurationMs, AoeEffectRadius, AttackSound, DeathSound, SoundResourceId,
         AppearAnimationDurationMs, HasAttackEffectRig)
};

}  // namespace kelpo
