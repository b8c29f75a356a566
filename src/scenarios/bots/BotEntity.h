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

// A bot that plays for a player. It uses the same controls as a human player and sets them in every step. The
// first decision that applies determines where it walks. It fights wherever it goes.
class BotEntity final : public Entity, public IManagedLifetime, public ISteppable, public ISubEntity {
 public:
  // Not replicated: the other side doesn't know this class.
  Property<class Player*> Player{this, "Player", HoldsOwner};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<class NavAspect*> NavAspect{this, "NavAspect"};
  Service<class Rnd> Rnd{this, "Rnd"};

  // The weight of avoiding enemies, and of the way to a pickup where the bot must do both.
  float U1 = 1.5f;

  // Creates a bot for an existing player in the server's world who has no client.
  static BotEntity& TakeOver(class Player& player, const BotParameters& parameters);

  void Initialize(class Player& player, const BotParameters& parameters);
  void OnStart() override;
  void OnFinish() override {}
  void Step() override;

  // Returns the nearest living T that `passes` accepts, or null if it isn't within the range.
  template <typename T>
  T* GetInRange(float range, const std::function<bool(const T&)>& passes = nullptr) const {
    T* nearest = _moveStrategy->GetNearest<T>(passes);
    return nearest != nullptr && _moveStrategy->GetDistance(nearest->Position) <= range ? nearest : nullptr;
  }
  // Returns true if no obstacle stands between the player and the target.
  bool HasNoObstaclesOnPathToPlayer(const Actor& target) const;

 private:
  Profile& Owner() const;
  Input& Controls() const;
  BaseWeapon* UltimateWeapon() const;  // null if the player has none

  // Decisions where to walk. The first one that returns true applies.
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

  // Done in every step.
  void MoveToNextNavPoint();
  void SelectWeapon();
  void PerkUse();
  void Shoot();
  float CalculateShootScatter() const;  // in degrees

  BotParameters _parameters;
  std::optional<MoveStrategy> _moveStrategy;
  Sequence _sequence;

  int _life = 0;          // the player's Incarnation in the last step
  Vector2 _prevPosition;  // at the last check whether it is stuck
  Vector2 _nextNavigationPoint;
  std::optional<Vector2> _lastNavigationPoint;  // where the current path leads
  const char* _moveDebugMarker = "NULL";
  int _kelposToPass = 0;  // the bot looks for a collector when it carries this many
  bool _searchingCollector = false;
  TimeSpan _timeSinceLastShot{};
  TimeSpan _shootingTime{};
  float _scatter = 0;  // how far it aims beside its target, in degrees
};

}  // namespace kelpo
