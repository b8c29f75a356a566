#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "definitions/ConfigurationOfBots.h"
#include "entities/Domain.h"
#include "match/players/Player.h"

namespace kelpo {

class PathWorld;

// How a bot sees the others, and where they push it.
class MoveStrategy {
 public:
  MoveStrategy(const Player& player, float u1, const BotParameters& parameters)
      : _player(player), _u1(u1), _parameters(parameters) {}

  Vector2 MoveVector;       // away from enemies, obstacles and traps; zero where nothing is near
  int EnemiesSurround = 0;  // how many enemies and traps had a part in it

  bool Update();  // never decides anything

  // Of all directions the one that leads on best without leading into somebody's reach.
  Vector2 Around(Vector2 wanted, const PathWorld& field) const;

  Vector2 Position() const;
  float GetDistance(Vector2 position) const { return (position - Position()).Magnitude(); }
  int GetEnemiesCountInRange(float range) const;

  // Those alive, in the order in which they came.
  template <typename T>
  std::vector<T*> GetActors() const {
    std::vector<T*> actors = _player.GetAll<T>();
    std::erase_if(actors, [](const T* actor) { return !actor->Enabled || actor->IsDead; });
    return actors;
  }
  // The nearest of those that pass; null when there is none.
  template <typename T>
  T* GetNearest(const std::function<bool(const T&)>& passes = nullptr) const {
    T* nearest = nullptr;
    float shortest = Mathf::Infinity;
    for (T* actor : GetActors<T>()) {
      const float distance = (actor->Position() - Position()).SqrMagnitude();
      if (distance >= shortest || (passes && !passes(*actor))) continue;
      shortest = distance;
      nearest = actor;
    }
    return nearest;
  }

 private:
  static float GetRunRangeAdder(int count) { return std::max(float(count) / 5, 3.0f); }
  template <typename T>
  std::pair<Vector2, int> GetWeightVectorForActors(float range, float rangeAdditional) const;

  const Player& _player;
  const float _u1;
  const BotParameters& _parameters;
};

}  // namespace kelpo
