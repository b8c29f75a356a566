#pragma once

#include <vector>

#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "match/StepInterfaces.h"
#include "match/enemies/EnemyDescriptor.h"

namespace kelpo {

class EnemySpawnZone;
class Timer;
struct EnemyType;

// Creates the enemies in waves. If there would be too many, the rest of a wave follows when enough have died.
class WaveGenerator final : public Entity, public IManagedLifetime, public IListener, public IScattered {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<Timer*> WaveTimer{this, "WaveTimer"};  // until the next wave
  Property<int> WaveNumber{this, "WaveNumber"};   // from 1
  Property<class Match*> Match{this, "Match"};
  Service<class Rnd> Rnd{this, "Rnd"};

  void OnStart() override;
  void OnFinish() override {}
  void Rules(ListenerContext& context) override;
  void ScatteredUpdate() override;

 private:
  int GetTotalEnemyCount() const;  // alive or waiting in spawn zones

  void GenerateAndDistributeWave();
  void RedirectEnemies();
  void GenerateWave();
  void ArrangeSubTypes(const EnemyType& type, int count);
  void PutSubtypesIntoSpawnZones();
  std::vector<EnemySpawnZone*> ArrangeSlots();
  std::string DescribeWave() const;
  void SpawnEnemy();

  std::vector<EnemySpawnZone*> _spawnZones;
  int _lastSpawnIndex = -1;
  std::vector<EnemyDescriptor> _currentWaveEnemies;  // those that aren't in a spawn zone yet
  int _continueSpawnThreshold = 0;                   // they follow when no more enemies than this are left
};

}  // namespace kelpo
