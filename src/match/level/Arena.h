#pragma once

#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "definitions/ChestItemGenerator.h"
#include "entities/Interfaces.h"
#include "entities/Property.h"
#include "foundation/DebugDrawer.h"
#include "foundation/Rect.h"
#include "match/StepInterfaces.h"

namespace kelpo {

class CollectorCreator;
class Enemy;
class Magnet;
class PathWorld;
class Pickup;
class Player;
class QuibBody;
struct DropDef;
struct EnemyDescriptor;
struct PlayerSpawnZoneInfo;
template <typename T>
class ModelPool;

// The level of a running match. Creates everything in it.
class Arena final : public Entity,
                    public ISingleton,
                    public IManagedLifetime,
                    public IScattered,
                    public IDebugDrawable {
 public:
  Property<struct Rect> Rect{this, "Rect", Replicated};
  Property<class PhysicsWorld*> PhysicsWorld{this, "PhysicsWorld", Replicated};
  Property<class Match*> Match{this, "Match", Replicated};
  Property<ModelPool<Pickup>*> PickupPool{this, "PickupPool", Replicated | OwnsContent};
  Property<ModelPool<Enemy>*> EnemyPool{this, "EnemyPool", Replicated | OwnsContent};
  Property<class CollectorCreator*> CollectorCreator{this, "CollectorCreator", Replicated | OwnsContent};
  Service<class Rnd> Rnd{this, "Rnd"};
  Service<class QuibWorld> QuibWorld{this, "QuibWorld"};

  Arena();
  ~Arena() override;

  Enemy& CreateEnemy(const EnemyDescriptor& descriptor, int waveNumber, Vector2 position);
  void WarmUpEnemy(const EnemyDescriptor& descriptor);  // creates a free one in the pool

  // Create pickups around a point: the content of a chest, kelpos, or drops with this name.
  void OpenChestAt(const ChestDef& chest, Vector2 position);
  void CreateKelposAt(Vector2 position, int count);
  void CreateWeaponAt(Vector2 position, std::string_view name, int count);

  bool CanStandAt(Vector2 place) const;  // it's in the arena, and not in an obstacle
  // Calls `draw` until it returns a place without an obstacle, at most 100 times. Players and enemies that
  // appear within the fence are pushed out of the level.
  Vector2 DrawPlace(const std::function<Vector2()>& draw) const;
  // Moves a body back to its last position if it was pushed into an obstacle or out of the level. That
  // happens to a body that is caught between two others, such as a fence and a new wall.
  void KeepInside(QuibBody& body, Vector2 last) const;

  void OnStart() override;
  void OnFinish() override;
  void ScatteredUpdate() override;
  void Draw(IDebugDrawer& drawer) override;

 private:
  using DropCounts = std::vector<std::pair<const DropDef*, int>>;

  void CreateObjects();
  void PreloadModels();

  void CreatePickups(Vector2 position, const DropCounts& drops);
  static void TryPullByMagnets(const std::vector<Magnet*>& magnets, Pickup& pickup);

  void ProcessRespawnPlayers();
  const PlayerSpawnZoneInfo* FindSpawnZone();

  ChestItemGenerator _chestItemGenerator;
  std::unique_ptr<PathWorld> _pathWorld;
};

}  // namespace kelpo
