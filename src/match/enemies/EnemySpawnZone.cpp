#include "match/enemies/EnemySpawnZone.h"

#include <fmt/format.h>

#include "entities/Container.h"
#include "foundation/Color.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/level/Arena.h"
#include "match/players/Player.h"

namespace kelpo {

void EnemySpawnZone::AddEnemy(const EnemyDescriptor& descriptor, int waveNumber) {
  _enemiesToGenerate.emplace_back(descriptor, waveNumber);
}

bool EnemySpawnZone::TrySpawnEnemy(EnemySpawnZone& from, const std::vector<Player*>& players) {
  if (from._enemiesToGenerate.empty()) return false;
  const std::optional<Rect> area = FindIntersectionWithPlayerRect(players);
  if (!area.has_value()) return false;

  const auto [descriptor, waveNumber] = from._enemiesToGenerate.back();
  from._enemiesToGenerate.pop_back();
  const Vector2 position = Arena->DrawPlace([&] { return Rnd->InsideRect(*area); });
  Debug(LogOf<EnemySpawnZone>(), [&] {
    return fmt::format("Spawning enemy {}:{} at {}", descriptor.EnemyTypeId, descriptor.EnemySubTypeId,
                       position.ToString());
  });
  Arena->CreateEnemy(descriptor, waveNumber, position);
  return true;
}

std::optional<Rect> EnemySpawnZone::FindIntersectionWithPlayerRect(
    const std::vector<Player*>& players) const {
  for (const Player* player : players) {
    if (const auto area = player->EnemySpawnBorder().Intersect(SpawnArea)) return area;
  }
  return std::nullopt;
}

void EnemySpawnZone::Draw(IDebugDrawer& drawer) { DrawRect(drawer, Color::Yellow, SpawnArea); }

}  // namespace kelpo
