#include "match/enemies/Enemy.h"

#include <stdexcept>

namespace kelpo {
namespace {

[[noreturn]] void NotBuilt() { throw std::logic_error("Enemy isn't built yet"); }

}  // namespace

float Enemy::Radius() const { NotBuilt(); }
bool Enemy::CannotAct() const { NotBuilt(); }
bool Enemy::CanReceiveDamage() const { return Enabled && !IsDead && State != EnemyState::Dying; }

void Enemy::HitBy(Profile*, float, bool) { NotBuilt(); }
void Enemy::HurtVisual(int netId, bool fromServer) {
  if (CanReceiveDamage()) DamageReceived.Call({fromServer, netId});
}

void Enemy::SetAggressiveTarget(Player&) { NotBuilt(); }
void Enemy::LoseTarget() { NotBuilt(); }

}  // namespace kelpo
