#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "foundation/Rnd.h"
#include "match/NamedTimers.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemyTimers.h"
#include "match/enemies/NavAspect.h"
#include "match/level/Arena.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "pathfinding/PathAgent.h"

// The part of Enemy that chooses the player to chase. Passive enemies chase a player who comes into view;
// aggressive ones are close to the player or were hit by the player. Both are limited per player.
namespace kelpo {
namespace {

const CommonSettings::AggrSettings& Aggr() { return *BaseDataFacade::Instance().CommonSettings->Aggr; }
const CommonSettings::EnemyBehaviourSettings& Behaviour() {
  return *BaseDataFacade::Instance().CommonSettings->EnemyBehaviour;
}

}  // namespace

void Enemy::UpdateTarget() {
  if (TargetPlayer == nullptr || TargetPlayer->IsDead) {
    TargetPlayer = PickTarget();
    if (TargetPlayer == nullptr) DirectToRandomPoint();
  }
  PathAgent& agent = *NavAspect->PathAgent;
  agent.Speed = CalculateCurrentSpeed();
  _walkVelocity = agent.Update(Position);
  HandleLoseTarget();
  if (TargetPlayer != nullptr && !KeepsPath()) agent.SetDestination(TargetPlayer->ServerPosition());
}

// An enemy that has walked for six updates and is still in the same place follows its path for as many
// before it searches again. Otherwise it could sway there for good: two ways around an obstacle can each look
// better from the first steps of the other one. It doesn't keep a path to where the player no longer is.
bool Enemy::KeepsPath() {
  constexpr float Near = 0.7f;
  constexpr int Updates = 6;
  if (_walkVelocity == Vector2::Zero || Vector2::Distance(_spot, Position) > Near) {
    _spot = Position;
    _updatesOnSpot = 0;
  }
  const bool isStuck = _updatesOnSpot++ / Updates % 2 == 1;
  return isStuck &&
         Vector2::Distance(NavAspect->PathAgent->PrimeGoal(), TargetPlayer->ServerPosition()) < Near;
}

Player* Enemy::PickTarget() {
  LoseTarget();
  if (IsPassive) return nullptr;
  Player* const target = PickPassiveTarget();
  return target != nullptr ? target : PickAggressiveTarget();
}

Player* Enemy::PickPassiveTarget() {
  std::vector<Player*> candidates = GetAll<Player>();
  std::erase_if(candidates, [this](const Player* player) {
    return player->IsDead || !player->EnemyAggrBorder().Contains(Position) ||
           player->PassiveEnemies->Count() >= player->MaxPassiveEnemies();
  });
  Player* const target = PickTargetByAggression(candidates);
  if (target != nullptr) target->PassiveEnemies->Add(this);
  return target;
}

Player* Enemy::PickAggressiveTarget() {
  std::vector<Player*> candidates = GetAll<Player>();
  std::erase_if(candidates, [this](const Player* player) {
    return player->IsDead ||
           Vector2::Distance(player->ServerPosition(), Position) >= Aggr().PlayerAggressionRadius ||
           player->AggressiveEnemies->Count() >= player->MaxAggressiveEnemies();
  });
  Player* const target = PickTargetByAggression(candidates);
  if (target != nullptr) target->AggressiveEnemies->Add(this);
  return target;
}

Player* Enemy::PickTargetByAggression(const std::vector<Player*>& candidates) {
  if (candidates.empty()) return nullptr;
  if (candidates.size() == 1) return candidates.front();
  std::vector<int> weights;
  for (Player* player : candidates) {
    if (player->StatusEffectHolder->IsActive(StatusEffectType::Bait)) return player;
    weights.push_back(player->Profile->Aggression());
  }
  return candidates[Rnd->GetWeighted(weights)];
}

Player* Enemy::PlayerOf(const Profile* profile) const {
  const std::vector<Player*> players = GetAll<Player>();
  const auto found =
      std::ranges::find_if(players, [&](const Player* player) { return player->Profile == profile; });
  return found == players.end() ? nullptr : *found;
}

void Enemy::AggrBy(const Profile* profile) {
  if (TargetPlayer != nullptr || IsPassive) return;
  Player* const player = PlayerOf(profile);
  if (player == nullptr || player->AggressiveEnemies->Count() >= player->MaxAggressiveEnemies()) return;
  player->AggressiveEnemies->Add(this);
  TargetPlayer = player;
}

void Enemy::SetAggressiveTarget(Player& target) {
  LoseTarget();
  if (IsPassive) return;
  target.AggressiveEnemies->Add(this);
  TargetPlayer = &target;
}

void Enemy::LoseTarget() {
  if (TargetPlayer == nullptr) return;
  TargetPlayer->PassiveEnemies->Remove(this);
  TargetPlayer->AggressiveEnemies->Remove(this);
  TargetPlayer = nullptr;
  WanderingCircle = {Position, Behaviour().RadiusNearSpawn};
}

// Drops a target that has been out of view for long enough.
void Enemy::HandleLoseTarget() {
  if (TargetPlayer != nullptr && !TargetPlayer->EnemyAggrBorder().Contains(Position)) {
    const int seconds = TargetPlayer->PassiveEnemies->Contains(this) ? Aggr().LosePassiveTargetSeconds
                                                                     : Aggr().LoseAggressiveTargetSeconds;
    if (!NamedTimers->Delay(EnemyTimers::LoseTarget, MsOf(seconds))) return;
    LoseTarget();
  }
  NamedTimers->Reset(EnemyTimers::LoseTarget);
}

void Enemy::DirectToRandomPoint() {
  if (!NamedTimers->Cooldown(EnemyTimers::NextPoint, 3000)) return;
  if (!Behaviour().IsMigrationEnabled) WanderingCircle = {Position, Behaviour().RadiusNearSpawn};
  const Rect& level = Arena->Rect;  // the circle may reach beyond it
  const Vector2 point = WanderingCircle.GetRndPointInside(*Rnd);
  NavAspect->PathAgent->SetDestination(Vector2::Max(level.Min(), Vector2::Min(point, level.Max())));
}

float Enemy::CalculateCurrentSpeed() const {
  if (NamedTimers->IsInProgress(EnemyTimers::AttackAnimation)) return 0;
  return TargetPlayer != nullptr ? MaxSpeed() : MaxSpeed() * 0.5f;
}

}  // namespace kelpo
