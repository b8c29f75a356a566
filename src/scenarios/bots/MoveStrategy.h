#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "definitions/ConfigurationOfBots.h"
#include "entities/Domain.h"
#include "match/players/Player.h"

namespace kelpo {

class PathWorld;

// Finds other actors for a bot, and directions in which it avoids enemies and traps.
class MoveStrategy {
 public:
  MoveStrategy(const Player& player, float u1, const BotParameters& parameters)
      : _player(player), _u1(u1), _parameters(parameters) {}

  Vector2 MoveVector;       // away from enemies, obstacles and traps; zero where nothing is near
  int EnemiesSurround = 0;  // number of enemies and traps near the bot

  bool Update();  // always false: the bot's sequence of decisions goes on

  // Returns a direction close to `wanted` that keeps away from enemies and traps. Zero means to stand still.
  Vector2 FindSafeDirection(Vector2 wanted, const PathWorld& field) const;

  Vector2 Position() const;
  float GetDistance(Vector2 position) const { return (position - Position()).Magnitude(); }
  int GetEnemiesCountInRange(float range) const;

  // Returns all living actors of a class, in the order of their creation.
  template <typename T>
  std::vector<T*> GetActors() const {
    std::vector<T*> actors = _player.GetAll<T>();
    std::erase_if(actors, [](const T* actor) { return !actor->Enabled || actor->IsDead; });
    return actors;
  }
  // Returns the nearest living actor that `passes` accepts, or null.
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
