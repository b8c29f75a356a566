#include "scenarios/steps/WorldSteps.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "definitions/LevelDef.h"
#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/level/CollectorCreator.h"
#include "match/level/Match.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {

void ArenaStep::Start() {
  BaseScenarioStep::Start();
  TryToAct();
}

void ArenaStep::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const ArenaStep& step) { return step.ArenaSingleton(); })
      .OfRuleName("Rule_ArenaStep_1")
      .RunNewValue([this](const Arena*) { TryToAct(); });
}

void ArenaStep::TryToAct() {
  if (CurrentStep != ScenarioStepState::InProgress || ArenaSingleton == nullptr) return;
  Act(*ArenaSingleton);
  Finish();
}

void SpawnKelposStep::SetKelpoSpawnPoints(std::vector<Vector2> spawnPoints) {
  CheckIsNotRunning("kelpos spawnPoints");
  _spawnPoints = std::move(spawnPoints);
}

void SpawnKelposStep::Act(Arena& arena) {
  for (const Vector2 point : _spawnPoints) arena.CreateKelposAt(point, 1);
}

void SpawnNormalWeaponStep::InitData(std::string weaponType, Vector2 spawnPoint) {
  _weaponType = std::move(weaponType);
  _spawnPoint = spawnPoint;
}

void SpawnNormalWeaponStep::Act(Arena& arena) { arena.CreateWeaponAt(_spawnPoint, _weaponType, 1); }

void SpawnCollectorStep::Act(Arena& arena) {
  const LevelDef& level = arena.Match->LevelDef();
  if (level.Collectors.empty()) {
    throw std::logic_error(
        fmt::format("There wasn't any collector info in level defs for map id - {}", level.Id));
  }
  arena.CollectorCreator->AddCollectorToSpawn(level.Collectors.front(), 0);
}

void TutorialSpawnEnemiesStep::SetUpForWarmUp(std::vector<EnemySpawnSettings> enemySpawns) {
  CheckIsNotRunning("enemy warmup");
  _enemySpawns = std::move(enemySpawns);
  _warmsUp = true;
}

void TutorialSpawnEnemiesStep::SetSpawnedEnemies(std::vector<EnemySpawnSettings> enemySpawns) {
  CheckIsNotRunning("enemy spawns");
  _enemySpawns = std::move(enemySpawns);
  _spawns = true;
}

void TutorialSpawnEnemiesStep::Reset() {
  ArenaStep::Reset();
  _warmsUp = _spawns = false;
}

void TutorialSpawnEnemiesStep::Act(Arena& arena) {
  for (const EnemySpawnSettings& settings : _enemySpawns) {
    if (_warmsUp) arena.WarmUpEnemy(settings.Enemy);
  }
  for (const EnemySpawnSettings& settings : _enemySpawns) {
    if (_spawns) Spawn(arena, settings);
  }
}

void TutorialSpawnEnemiesStep::Spawn(Arena& arena, const EnemySpawnSettings& settings) const {
  constexpr int WaveNumber = 1;
  Enemy& enemy = arena.CreateEnemy(settings.Enemy, WaveNumber, settings.SpawnPosition);
  enemy.LoseTarget();
  enemy.IsPassive = !settings.IsAggressive;
  const std::vector<Player*> players = GetAll<Player>();
  const auto bot =
      std::ranges::find_if(players, [](const Player* player) { return player->NetPlayerOwner() < 0; });
  if (settings.IsAggressive && bot != players.end()) enemy.SetAggressiveTarget(**bot);
  if (const Player* human = FindHuman())
    enemy.Direction = (human->ServerPosition() - enemy.Position()).Normalized();
}

void KillAliveEnemiesStep::Act() {
  constexpr float Damage = 1'000'000;
  const Player* const player = FindHuman();
  if (player == nullptr) return;
  for (Enemy* enemy : GetAll<Enemy>()) enemy->HitBy(player->Profile, Damage, false);
}

void SpawnPlayerAtPositionStep::Act() {
  for (Player* player : FindHumans()) {
    player->IsDead = true;
    player->Incarnation = 0;
    player->SpawnAt(_targetPosition);
  }
}

void BotScenarioStep::Reset() {
  ActionStep::Reset();
  _toSpawn.clear();
  _toKill.clear();
}

void BotScenarioStep::Act() {
  for (const TutorialBotSettings& settings : _toSpawn)
    SpawnedEnemies->Add(&TutorialBotEntity::Spawn(*Node->Container, settings));
  for (TutorialBotEntity* bot : *SpawnedEnemies) {
    if (std::ranges::find(_toKill, bot->OwnerId()) != _toKill.end()) bot->Kill();
  }
}

void DoorSpawnStep::SetData(std::vector<TutorialDoorSettings> doors, std::vector<Vector2> colliderVertices,
                            TutorialMatchScenarioManager& manager) {
  _doors = std::move(doors);
  _colliderVertices = std::move(colliderVertices);
  _manager = &manager;
}

void DoorSpawnStep::Act() {
  for (const TutorialDoorSettings& settings : _doors) {
    Create<TutorialDoor>([&](TutorialDoor& door) {
      door.Settings = settings;
      door.Position = settings.Position;
    });
  }
  _manager->CreatePhysicsBodies(_colliderVertices);
}

void DoorRemoveStep::Act() {
  DestroyAll<TutorialDoor>();
  _manager->DestroyPhysicsBodies();
}

}  // namespace kelpo
