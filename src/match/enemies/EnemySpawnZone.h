#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "entities/Property.h"
#include "foundation/DebugDrawer.h"
#include "foundation/Rect.h"
#include "match/enemies/EnemyDescriptor.h"

namespace kelpo {

class Player;

// An area where enemies appear one by one when a player is near.
class EnemySpawnZone final : public Entity, public IDebugDrawable {
 public:
  Property<Rect> SpawnArea{this, "SpawnArea"};
  Property<int> Capacity{this, "Capacity"};  // its share of a wave
  Property<class Arena*> Arena{this, "Arena"};
  Service<class Rnd> Rnd{this, "Rnd"};

  void AddEnemy(const EnemyDescriptor& descriptor, int waveNumber);
  int CurrentCount() const { return int(_enemiesToGenerate.size()); }
  // Creates the enemy that was last added to `from`, which is usually this zone, if one of these players is
  // near this zone. Returns true if an enemy was created.
  bool TrySpawnEnemy(EnemySpawnZone& from, const std::vector<Player*>& players);

  void Draw(IDebugDrawer& drawer) override;

 private:
  std::optional<Rect> FindIntersectionWithPlayerRect(const std::vector<Player*>& players) const;

  std::vector<std::pair<EnemyDescriptor, int>> _enemiesToGenerate;  // with their wave numbers
};

}  // namespace kelpo
