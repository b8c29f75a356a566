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

// Where enemies come out of the ground, one by one, when a player is near.
class EnemySpawnZone final : public Entity, public IDebugDrawable {
 public:
  Property<Rect> SpawnArea{this, "SpawnArea"};
  Property<int> Capacity{this, "Capacity"};  // its share of a wave
  Property<class Arena*> Arena{this, "Arena"};
  Service<class Rnd> Rnd{this, "Rnd"};

  void AddEnemy(const EnemyDescriptor& descriptor, int waveNumber);
  int CurrentCount() const { return int(_enemiesToGenerate.size()); }
  // Lets one out here who waits in that zone, mostly this one, if one of these players is near; tells whether
  // somebody came. The last that was added comes first.
  bool TrySpawnEnemy(EnemySpawnZone& from, const std::vector<Player*>& players);

  void Draw(IDebugDrawer& drawer) override;

 private:
  std::optional<Rect> FindIntersectionWithPlayerRect(const std::vector<Player*>& players) const;

  std::vector<std::pair<EnemyDescriptor, int>> _enemiesToGenerate;  // with their waves
};

}  // namespace kelpo
