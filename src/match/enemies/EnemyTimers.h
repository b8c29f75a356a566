#pragma once

#include <string_view>

// The names of an enemy's timers.
namespace kelpo::EnemyTimers {

inline constexpr std::string_view Appear = "AppearTimer";
inline constexpr std::string_view DeathDelay = "DeathDelayTimer";
inline constexpr std::string_view Disable = "DisableTimer";  // nobody is near
inline constexpr std::string_view LoseTarget = "LoseTargetTimer";
inline constexpr std::string_view NextPoint = "nextPoint";  // to wander to

inline constexpr std::string_view Attack = "attack";                         // from one attack to the next
inline constexpr std::string_view AttackAnimation = "AttackAnimationTimer";  // stands still meanwhile
inline constexpr std::string_view Hit = "HitTimer";                          // until an attack hurts
inline constexpr std::string_view AttackOnHit = "AttackOnHitTimer";          // until it strikes back
inline constexpr std::string_view DamageAnimation = "DamageAnimationTimer";

}  // namespace kelpo::EnemyTimers
