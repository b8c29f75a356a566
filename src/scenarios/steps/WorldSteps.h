#pragma once

#include <cstdlib>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/MList.h"
#include "match/Actor.h"
#include "match/enemies/EnemyDescriptor.h"
#include "protocol/Record.h"
#include "scenarios/steps/BaseScenarioStep.h"
#include "scenarios/tutorial/TutorialBotEntity.h"

namespace kelpo {

class Arena;
class TutorialMatchScenarioManager;

// Does something in the arena, as soon as the arena exists.
class ArenaStep : public BaseScenarioStep, public IListener {
 public:
  Property<Arena*> ArenaSingleton{this, "ArenaSingleton"};

  void Start() final;
  void Rules(ListenerContext& context) final;

 protected:
  virtual void Act(Arena& arena) = 0;

 private:
  void TryToAct();
};

// Creates one kelpo at each point.
class SpawnKelposStep final : public ArenaStep, public IClientServerIsolated {
 public:
  void SetKelpoSpawnPoints(std::vector<Vector2> spawnPoints);

 private:
  void Act(Arena& arena) override;

  std::vector<Vector2> _spawnPoints;
};

class SpawnNormalWeaponStep final : public ArenaStep, public IClientServerIsolated {
 public:
  void InitData(std::string weaponType, Vector2 spawnPoint);  // the name of a drop

 private:
  void Act(Arena& arena) override;

  std::string _weaponType;
  Vector2 _spawnPoint;
};

// Creates the first collector of the level, which appears a moment later.
class SpawnCollectorStep final : public ArenaStep, public IClientServerIsolated {
 private:
  void Act(Arena& arena) override;
};

class TutorialSpawnEnemiesStep final : public ArenaStep, public IClientServerIsolated {
 public:
  struct EnemySpawnSettings {
    EnemyDescriptor Enemy;
    Vector2 SpawnPosition;
    bool IsAggressive = false;  // chases a bot; false: stands still and looks at the player
  };

  // Only creates the enemies in the pool, so that none has to be created later.
  void SetUpForWarmUp(std::vector<EnemySpawnSettings> enemySpawns);
  void SetSpawnedEnemies(std::vector<EnemySpawnSettings> enemySpawns);
  void Reset() override;

 private:
  void Act(Arena& arena) override;
  void Spawn(Arena& arena, const EnemySpawnSettings& settings) const;

  std::vector<EnemySpawnSettings> _enemySpawns;
  bool _warmsUp = false;
  bool _spawns = false;
};

// Kills all enemies; the first human player gets the credit.
class KillAliveEnemiesStep final : public ActionStep, public IClientServerIsolated {
 private:
  void Act() override;
};

// Respawns the human players at a position, as if for the first time.
class SpawnPlayerAtPositionStep final : public ActionStep {
 public:
  void SetTargetPosition(Vector2 targetPosition) { _targetPosition = targetPosition; }

 private:
  void Act() override;

  Vector2 _targetPosition;
};

// Adds bots to the match, then kills those that were set to be killed.
class BotScenarioStep final : public ActionStep, public IClientServerIsolated {
 public:
  Property<MList<TutorialBotEntity*>*> SpawnedEnemies{this, "SpawnedEnemies", Replicated};

  void SetToSpawnBot(const TutorialBotSettings& settings) { _toSpawn.push_back(settings); }
  void SetToKillBot(int botId) { _toKill.push_back(-std::abs(botId)); }
  void Reset() override;

 private:
  void Act() override;

  std::vector<TutorialBotSettings> _toSpawn;
  std::vector<int> _toKill;
};

struct TutorialDoorSettings {
  std::string ResourceId;
  Vector2 Position;
  float Rotation = 0;
  Vector2 Scale;

  RECORD(TutorialDoorSettings, "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals", ResourceId,
         Position, Rotation, Scale)
  friend bool operator==(const TutorialDoorSettings&, const TutorialDoorSettings&) = default;
};

// The visible part of a door. Its body belongs to the TutorialMatchScenarioManager.
class TutorialDoor final : public Actor {
 public:
  TutorialDoorSettings Settings;
};

class DoorSpawnStep final : public ActionStep, public IClientServerIsolated {
 public:
  void SetData(std::vector<TutorialDoorSettings> doors, std::vector<Vector2> colliderVertices,
               TutorialMatchScenarioManager& manager);

 private:
  void Act() override;

  std::vector<TutorialDoorSettings> _doors;
  std::vector<Vector2> _colliderVertices;
  TutorialMatchScenarioManager* _manager = nullptr;
};

class DoorRemoveStep final : public ActionStep, public IClientServerIsolated {
 public:
  void SetData(TutorialMatchScenarioManager& manager) { _manager = &manager; }

 private:
  void Act() override;

  TutorialMatchScenarioManager* _manager = nullptr;
};

}  // namespace kelpo
