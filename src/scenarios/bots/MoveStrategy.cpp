#include "scenarios/bots/MoveStrategy.h"

#include "definitions/TrapDef.h"
#include "foundation/Vector2Extention.h"
#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/Trap.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "pathfinding/PathWorld.h"

namespace kelpo {
namespace {

// Negative values push the bot away from an actor at this distance, positive ones attract it.
float AttractionAt(float distance) {
  if (distance > 3.5f) return 1;
  if (distance < 1.5f) return -3;
  return distance < 2.5f ? -1.5f : -1;
}

}  // namespace

Vector2 MoveStrategy::Position() const {
  return _player.ClientState != nullptr ? _player.ClientState->Position() : _player.ServerPosition();
}

int MoveStrategy::GetEnemiesCountInRange(float range) const {
  return int(std::ranges::count_if(GetActors<Enemy>(),
                                   [&](const Enemy* it) { return GetDistance(it->Position) < range; }));
}

template <typename T>
std::pair<Vector2, int> MoveStrategy::GetWeightVectorForActors(float range, float rangeAdditional) const {
  Vector2 sum;
  int count = 0;
  for (const T* actor : GetActors<T>()) {
    const Vector2 way = actor->Position() - Position();
    const float distance = way.Magnitude();
    if (distance > range) continue;
    ++count;
    if (distance > 0) sum = sum + way / way.SqrMagnitude() * AttractionAt(distance);
  }
  return {sum.Normalized() * (_u1 + rangeAdditional), count};
}

bool MoveStrategy::Update() {
  const float range = _parameters.EnemyRunRange;
  const float adder = GetRunRangeAdder(GetEnemiesCountInRange(range + 2));
  const auto [fromEnemies, enemies] = GetWeightVectorForActors<Enemy>(range, adder);
  const Vector2 fromObstacles = GetWeightVectorForActors<Obstacle>(2.5f, 0).first;
  const auto [fromTraps, traps] = GetWeightVectorForActors<Trap>(4, 0);
  MoveVector = fromEnemies + fromObstacles + fromTraps;
  EnemiesSurround = enemies + traps;
  return false;
}

Vector2 MoveStrategy::FindSafeDirection(Vector2 wanted, const PathWorld& field) const {
  constexpr float Step = 0.8f;  // how far it looks ahead
  constexpr int Directions = 16;
  // With a melee weapon, the bot must get close enough to hit.
  const BaseWeapon* const weapon = _player.CurrentWeapon();
  const float reach =
      std::min(0.7f * _parameters.EnemyRunRange, weapon == nullptr ? Mathf::Infinity : weapon->Range());
  std::vector<Vector2> dangers;
  const auto addIfNear = [&](Vector2 place) {
    if (GetDistance(place) < reach + Step) dangers.push_back(place);
  };
  for (const Enemy* enemy : GetActors<Enemy>()) addIfNear(enemy->Position);
  for (const Trap* trap : GetActors<Trap>()) {
    if (trap->TrapDef().DamagePerRound > 0) addIfNear(trap->Position);
  }
  if (dangers.empty()) return wanted;

  // It prefers to go on as before, or it would turn to and fro between two ways around an enemy.
  const Vector2 preferred = wanted + _player.Profile->Input->WalkAxis() * 1.5f;
  const auto costOf = [&](Vector2 direction) {
    float cost = -Vector2::Dot(direction, preferred);
    for (const Vector2 danger : dangers) {
      const float distance = Vector2::Distance(Position() + direction * Step, danger);
      const float nearness = std::max(1 - distance / reach, 0.0f);
      cost += 2 * nearness * nearness;
    }
    return cost;
  };
  Vector2 best;  // zero: stand still
  float least = costOf(best);
  for (int i = 0; i < Directions; ++i) {
    const Vector2 direction = Vector2Extention::DegreeToVector2(360.0f * float(i) / Directions);
    if (!field.IsFree(Position() + direction * Step)) continue;
    if (const float cost = costOf(direction); cost < least) {
      least = cost;
      best = direction;
    }
  }
  return best;
}

}  // namespace kelpo
