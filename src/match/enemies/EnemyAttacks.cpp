#include <algorithm>

#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "match/BodyAspect.h"
#include "match/NamedTimers.h"
#include "match/PhysicsHelpers.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemyTimers.h"
#include "match/level/Obstacle.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "physics/QuibBody.h"

// The part of Enemy that attacks. An attack starts with an animation. The damage follows a moment later, to
// players who are in range at that time.
namespace kelpo {

void Enemy::TryAttack() {
  if (TargetPlayer == nullptr || !IsInRange(*TargetPlayer)) return;
  if (NamedTimers->IsInProgress(EnemyTimers::Hit)) return;
  if (!NamedTimers->Cooldown(EnemyTimers::Attack, AttackDelay())) return;
  if (SubType().AttackOnHit && NamedTimers->IsInProgress(EnemyTimers::DamageAnimation)) return;
  const auto between = SimpleRaycast(*BodyAspect->TesselWorld, Position, TargetPlayer->ServerPosition());
  const bool isHidden = std::ranges::any_of(
      between, [](const QuibBody* body) { return BelongsTo<Obstacle>(*body) || BelongsTo<Wall>(*body); });
  if (!isHidden) PerformAttack();
}

void Enemy::PerformAttack() {
  if (TargetPlayer == nullptr) return;
  Direction = (TargetPlayer->ServerPosition() - Position()).Normalized();
  StartAttack();
}

void Enemy::StartAttack() {
  AttackPerformed.Call();
  NamedTimers->Start(EnemyTimers::Hit);
  NamedTimers->Start(EnemyTimers::AttackAnimation);
}

// Some kinds of enemies strike back when they are hit.
void Enemy::StrikeBack() {
  if (!SubType().AttackOnHit || NamedTimers->IsInProgress(EnemyTimers::Hit) ||
      NamedTimers->IsInProgress(EnemyTimers::DamageAnimation)) {
    return;
  }
  NamedTimers->Start(EnemyTimers::AttackOnHit);
  NamedTimers->Start(EnemyTimers::DamageAnimation);
}

void Enemy::UpdateAttacks() {
  const EnemyViewDef& view = ViewDef();
  const int animationMs = AttackAnimationDurationMs();
  if (ResetIfFinished(EnemyTimers::Hit, Mathf::ToInt(view.HitDelayRatio * float(animationMs))) &&
      CanHurtTarget()) {
    HittedBy = nullptr;
    HurtPlayer();
  }
  // HittedBy is reset only after the damage: if the enemy kills while striking back, the participant who hit
  // it gets the credit.
  if (ResetIfFinished(EnemyTimers::AttackOnHit, SubType().AttackOnHitDelayMs) && CanHurtTarget()) {
    HurtPlayer();
    HittedBy = nullptr;
  }
  ResetIfFinished(EnemyTimers::DamageAnimation, view.DamageAnimationDurationMs);
  ResetIfFinished(EnemyTimers::AttackAnimation, animationMs);
}

bool Enemy::IsInRange(const Player& player) const {
  const float distance = Vector2::Distance(Position, player.ServerPosition());
  return std::max(distance - Radius() - Player::Radius, 0.0f) < Range();
}

bool Enemy::CanHurtTarget() const {
  return TargetPlayer != nullptr && IsInRange(*TargetPlayer) && !CannotAct();
}

void Enemy::HurtPlayer() {
  if (!SubType().SplashAttack) {
    TargetPlayer->Hurt(DamagePerHit(), *this);
    return;
  }
  for (Player* player : GetAll<Player>()) {
    if (!player->IsDead && IsInRange(*player)) player->Hurt(DamagePerHit(), *this);
  }
}

}  // namespace kelpo
