#include "scenarios/bots/MoveStrategy.h"

#include "match/enemies/Enemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/Trap.h"

namespace kelpo {
namespace {

// Whoever is near pushes, the more the nearer he is; whoever is far draws a little.
float PushAt(float distance) {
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
    if (distance > 0) sum = sum + way / way.SqrMagnitude() * PushAt(distance);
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

}  // namespace kelpo
