#pragma once

#include <string_view>

// The names of an enemy's timers.
namespace kelpo::EnemyTimers {

inline constexpr std::string_view Appear = "AppearTimer";
inline constexpr std::string_view DeathDelay = "DeathDelayTimer";
inline constexpr std::string_view Disable = "DisableTimer";  // runs while no player is near
inline constexpr std::string_view LoseTarget = "LoseTargetTimer";
inline constexpr std::string_view NextPoint = "nextPoint";  // between two points of wandering

inline constexpr std::string_view Attack = "attack";                         // between two attacks
inline constexpr std::string_view AttackAnimation = "AttackAnimationTimer";  // the enemy stands still
inline constexpr std::string_view Hit = "HitTimer";                          // until an attack does damage
inline constexpr std::string_view AttackOnHit = "AttackOnHitTimer";          // until it strikes back
inline constexpr std::string_view DamageAnimation = "DamageAnimationTimer";

}  // namespace kelpo::EnemyTimers
