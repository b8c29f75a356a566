#pragma once

#include "entities/Interfaces.h"
#include "entities/MList.h"
#include "match/Actor.h"
#include "protocol/Record.h"
#include "scenarios/steps/BaseScenarioStep.h"
#include "scenarios/tutorial/TutorialBotEntity.h"

namespace kelpo {

class Arena;
class Match;

class SpawnKelposStep final : public BaseScenarioStep, public IClientServerIsolated {
 public:
  Property<Arena*> ArenaSingleton{this, "ArenaSingleton"};
};
class SpawnNormalWeaponStep final : public BaseScenarioStep, public IClientServerIsolated {
 public:
  Property<Arena*> ArenaSingleton{this, "ArenaSingleton"};
};
class SpawnCollectorStep final : public BaseScenarioStep, public IClientServerIsolated {
 public:
  Property<Match*> CurrentMatch{this, "CurrentMatch"};
};
class TutorialSpawnEnemiesStep final : public BaseScenarioStep, public IClientServerIsolated {
 public:
  Property<Match*> CurrentMatch{this, "CurrentMatch"};
};
class KillAliveEnemiesStep final : public BaseScenarioStep, public IClientServerIsolated {};
class SpawnPlayerAtPositionStep final : public BaseScenarioStep {};
class BotScenarioStep final : public BaseScenarioStep, public IClientServerIsolated {
 public:
  Property<MList<TutorialBotEntity*>*> SpawnedEnemies{this, "SpawnedEnemies", Replicated};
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
class TutorialDoor final : public Actor {};
class DoorSpawnStep final : public BaseScenarioStep, public IClientServerIsolated {};
class DoorRemoveStep final : public BaseScenarioStep, public IClientServerIsolated {};

}  // namespace kelpo
