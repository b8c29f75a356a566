#include "match/enemies/WaveGenerator.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <map>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/EnemySettings.h"
#include "entities/ListenerContext.h"
#include "foundation/LogManager.h"
#include "foundation/Mathf.h"
#include "foundation/Rnd.h"
#include "match/NamedTimers.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/enemies/EnemySpawnZone.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/players/Player.h"

namespace kelpo {
namespace {

constexpr int WaveCheckMs = 500;

ILogger& Log() { return LogOf<Match>(); }

}  // namespace

void WaveGenerator::OnStart() { _spawnZones = GetAll<EnemySpawnZone>(); }

void WaveGenerator::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const WaveGenerator& generator) { return generator.WaveTimer->IsFinished(); })
      .OfRuleName("Rule_WaveGenerator_1")
      .WhenTrue([this] { GenerateAndDistributeWave(); });
  context.For(this)
      .On([](const WaveGenerator& generator) { return generator.Match->State == MatchState::InProgress; })
      .OfRuleName("Rule_WaveGenerator_2")
      .WhenTrue([this] { GenerateAndDistributeWave(); });
}

void WaveGenerator::ScatteredUpdate() {
  const EnemySettings& settings = Match->EnemySettings();
  if (!_currentWaveEnemies.empty()) {
    if (NamedTimers->Cooldown("spawn_interrupted_wave", WaveCheckMs)) {
      const int count = GetTotalEnemyCount();
      if (count <= _continueSpawnThreshold) {
        Debug(Log(), fmt::format("Continue spawning interrupted wave. Enemy count: {}", count));
        PutSubtypesIntoSpawnZones();
      }
    }
  }
  if (settings.MinEnemiesWaveTrigger >= 0 && _currentWaveEnemies.empty() && WaveNumber > 0 &&
      WaveNumber < settings.WaveCount && NamedTimers->Cooldown("check_enemy_count", WaveCheckMs) &&
      GetTotalEnemyCount() <= settings.MinEnemiesWaveTrigger) {
    Debug(Log(), "Min enemies threshold reached. Generating new wave.");
    WaveTimer->Stop();
    GenerateAndDistributeWave();
  }
  if (NamedTimers->Delay("spawnZoneCheck", settings.SpawnDelayMs) && Match->State == MatchState::InProgress)
    SpawnEnemy();
}

int WaveGenerator::GetTotalEnemyCount() const {
  const std::vector<Enemy*> enemies = GetAll<Enemy>();
  auto count = int(std::ranges::count_if(enemies, [](const Enemy* enemy) { return !enemy->IsDead; }));
  for (const EnemySpawnZone* zone : _spawnZones) count += zone->CurrentCount();
  return count;
}

void WaveGenerator::GenerateAndDistributeWave() {
  RedirectEnemies();
  GenerateWave();
  PutSubtypesIntoSpawnZones();
}

// Lets all enemies without a target wander around the nearest collector, where players will come.
void WaveGenerator::RedirectEnemies() {
  const auto& behaviour = BaseDataFacade::Instance().CommonSettings->EnemyBehaviour;
  const std::vector<Collector*> collectors = GetAll<Collector>();
  if (!behaviour->IsMigrationEnabled || collectors.empty()) return;
  for (Enemy* enemy : GetAll<Enemy>()) {
    if (enemy->IsDead) continue;
    const Collector* const nearest = *std::ranges::min_element(collectors, {}, [&](const Collector* it) {
      return (it->Position() - enemy->Position()).SqrMagnitude();
    });
    enemy->WanderingCircle = {nearest->Position, behaviour->RadiusNearCollector};
  }
}

void WaveGenerator::GenerateWave() {
  ++WaveNumber;
  int capacity = 0;
  for (const EnemySpawnZone* zone : _spawnZones) capacity += zone->Capacity;
  const auto& types = Match->EnemySettings().EnemyTypes;
  int weights = 0;
  for (const EnemyType& type : types) weights += type.Weight;
  for (const EnemyType& type : types)
    ArrangeSubTypes(type, Mathf::CeilToInt(float(capacity * type.Weight) / float(weights)));
  Rnd->Shuffle(_currentWaveEnemies);
  Debug(Log(),
        [this] { return fmt::format("Wave generated. Number: {}. {}", WaveNumber(), DescribeWave()); });
}

void WaveGenerator::ArrangeSubTypes(const EnemyType& type, int count) {
  if (type.SubTypes.empty()) return;
  const auto add = [&](const EnemySubType& subType, int number) {
    _currentWaveEnemies.insert(_currentWaveEnemies.end(), number, {type.Id, subType.Id});
  };
  std::vector<int> weights;
  int sum = 0;
  for (const EnemySubType& subType : type.SubTypes) {
    weights.push_back(subType.Weight);
    sum += subType.Weight;
  }
  const auto& waves = type.MultiWaveNumbers;
  if (type.MultiWave && (waves.empty() || std::ranges::find(waves, WaveNumber()) != waves.end())) {
    for (const EnemySubType& subType : type.SubTypes)
      add(subType, std::max(Mathf::RoundToInt(float(subType.Weight) / float(sum) * float(count)), 1));
  } else {
    add(type.SubTypes[Rnd->GetWeighted(weights)], std::max(count, 0));  // negative if no type has a weight
  }
}

void WaveGenerator::PutSubtypesIntoSpawnZones() {
  const EnemySettings& settings = Match->EnemySettings();
  const std::vector<EnemySpawnZone*> slots = ArrangeSlots();
  if (slots.empty() && !_currentWaveEnemies.empty()) {
    Warn(Log(), "The level has no enemy spawn zones");
    _currentWaveEnemies.clear();
  }
  int count = GetTotalEnemyCount();
  for (std::size_t i = 0; !_currentWaveEnemies.empty() && count < settings.MaxEnemies; ++i, ++count) {
    slots[i % slots.size()]->AddEnemy(_currentWaveEnemies.back(), WaveNumber);
    _currentWaveEnemies.pop_back();
  }

  if (!_currentWaveEnemies.empty()) {
    const int left = int(_currentWaveEnemies.size());
    _continueSpawnThreshold = std::max(settings.MaxEnemies - left, settings.MaxEnemies / 2);
    Debug(Log(),
          fmt::format("Max enemy count reached ({}). Left to generate: {} Continue after dropping to {} "
                      "enemies",
                      count, left, _continueSpawnThreshold));
  } else if (WaveNumber < settings.WaveCount) {
    Debug(Log(), fmt::format("Wave {} spawned. Creating new wave in {} seconds.", WaveNumber(),
                             settings.WaveDelayInSeconds));
    WaveTimer->Restart(std::chrono::seconds(settings.WaveDelayInSeconds));
  }
}

// Returns every zone as many times as its capacity, in random order.
std::vector<EnemySpawnZone*> WaveGenerator::ArrangeSlots() {
  std::vector<EnemySpawnZone*> slots;
  for (EnemySpawnZone* zone : _spawnZones) slots.insert(slots.end(), zone->Capacity, zone);
  Rnd->Shuffle(slots);
  return slots;
}

std::string WaveGenerator::DescribeWave() const {
  const EnemySettings& settings = Match->EnemySettings();
  std::map<std::string, std::pair<int, std::string>> kinds;  // number and stats, by name
  for (const EnemyDescriptor& each : _currentWaveEnemies) {
    const EnemySubType& subType = settings.GetEnemySubType(each.EnemyTypeId, each.EnemySubTypeId);
    auto& [count, stats] = kinds[subType.Name];
    if (count++ == 0) stats = subType.FormatStatsString(settings, WaveNumber);
  }
  std::vector<std::string> counts;
  std::vector<std::string> stats;
  for (const auto& [name, kind] : kinds) {
    counts.push_back(fmt::format("{}: {}", name, kind.first));
    stats.push_back(kind.second);
  }
  return fmt::format("Enemy Count: {}. {}\n\t{}", _currentWaveEnemies.size(), fmt::join(counts, "; "),
                     fmt::join(stats, "\n\t"));
}

// Creates one enemy, in the next zone that has a waiting one and a player nearby.
void WaveGenerator::SpawnEnemy() {
  const auto spawnNear = [this](const std::vector<Player*>& players, const auto& sourceFor) {
    for (std::size_t i = 0; i < _spawnZones.size(); ++i) {
      _lastSpawnIndex = (_lastSpawnIndex + 1) % int(_spawnZones.size());
      EnemySpawnZone* const zone = _spawnZones[_lastSpawnIndex];
      if (zone->TrySpawnEnemy(*sourceFor(zone), players)) return true;
    }
    return false;
  };
  if (spawnNear(GetAll<Player>(), [](EnemySpawnZone* zone) { return zone; })) return;

  // All enemies may be waiting or disabled in places where no player goes, and so prevent the next wave.
  // Players without an enemy nearby therefore get enemies from the fullest zone.
  std::vector<Player*> unopposed = GetAll<Player>();
  std::erase_if(unopposed, [this](const Player* player) {
    return player->IsDead || std::ranges::any_of(GetAll<Enemy>(), [player](const Enemy* enemy) {
             return enemy->CanReceiveDamage() && player->ActiveBorder().Contains(enemy->Position);
           });
  });
  spawnNear(unopposed, [this](EnemySpawnZone*) {
    return *std::ranges::max_element(_spawnZones, {}, &EnemySpawnZone::CurrentCount);
  });
}

}  // namespace kelpo
