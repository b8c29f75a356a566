#pragma once

#include <functional>
#include <string>
#include <vector>

#include "definitions/ConfigurationOfBots.h"
#include "definitions/StuffDef.h"
#include "entities/Interfaces.h"
#include "match/StepInterfaces.h"
#include "scenarios/bots/BotRandom.h"
#include "scenarios/bots/MoveStrategy.h"
#include "scenarios/bots/Sequence.h"

namespace kelpo {

class BaseWeapon;
class Collector;
class Input;
class Pickup;

// Plays for a player. It has what a human has, his controls, and decides in every step what it does with
// them: where it goes by the first need that it feels, and besides it always fights.
class BotEntity final : public Entity, public IManagedLifetime, public ISteppable, public ISubEntity {
 public:
  // No client has it, so nobody is told of its changes.
  Property<class Player*> Player{this, "Player", HoldsOwner};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<class NavAspect*> NavAspect{this, "NavAspect"};
  Service<class Rnd> Rnd{this, "Rnd"};

  // How much it minds enemies when it wants something behind them.
  float U1 = 1.5f;

  // For a player in the server's own world, who has no client. He is there already.
  static BotEntity& TakeOver(class Player& player, const BotParameters& parameters);

  void Initialize(class Player& player, const BotParameters& parameters);
  void OnStart() override;
  void OnFinish() override {}
  void Step() override;

  // The nearest one alive that passes, if it is no further away than that.
  template <typename T>
  T* GetInRange(float range, const std::function<bool(const T&)>& passes = nullptr) const {
    T* nearest = _moveStrategy->GetNearest<T>(passes);
    return nearest != nullptr && _moveStrategy->GetDistance(nearest->Position) <= range ? nearest : nullptr;
  }
  // Whether a shot reaches it.
  bool HasNoObstaclesOnPathToPlayer(const Actor& target) const;

 private:
  Profile& Owner() const;
  Input& Controls() const;
  BaseWeapon* UltimateWeapon() const;  // null when he has none

  // Where it goes: true when this decides.
  bool Wait();
  bool ChangePosition();
  bool MoveToHeal();
  bool MoveToBullet();
  bool GoToCollector();
  bool MoveToKelpo();
  bool MoveForEnemies();
  bool MoveToResource(ArenaResourceType type, const char* name);
  bool GoTo(Vector2 destination, const char* reason);
  Vector2 AwayFromEnemies() const;
  Vector2 FindSuitableCollectorPositionOrCenter() const;
  void UpdateKelpostToPassCount();

  // What it always does.
  void MoveToNextNavPoint();
  void SelectWeapon();
  void PerkUse();
  void Shoot();
  Vector2 CalculateShootScatter(Vector2 direction) const;
  void PlayServerSide();

  BotParameters _parameters;
  std::optional<MoveStrategy> _moveStrategy;
  Sequence _sequence;

  int _life = 0;
  Vector2 _prevPosition;  // when it last saw itself move
  Vector2 _nextNavigationPoint;
  std::optional<Vector2> _lastNavigationPoint;  // what the path leads to
  const char* _moveDebugMarker = "NULL";
  int _kelposToPass = 0;  // carried before it looks for a collector
  bool _searchingCollector = false;
  TimeSpan _timeSinceLastShot{};
  TimeSpan _shootingTime{};
};

}  // namespace kelpo
