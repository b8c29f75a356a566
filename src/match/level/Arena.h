#pragma once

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

// The level of a running match: builds all that is in it.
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
  void WarmUpEnemy(const EnemyDescriptor& descriptor);  // makes one that waits for its turn

  // What falls to the ground around a point: what comes out of a chest, kelpos, or drops by name.
  void OpenChestAt(const ChestDef& chest, Vector2 position);
  void CreateKelposAt(Vector2 position, int count);
  void CreateWeaponAt(Vector2 position, std::string_view name, int count);

  // Whoever is caught between two things, as by a wall raised at a fence, is pushed out of the one through
  // the other. This puts him back to where he was.
  void KeepInside(QuibBody& body, Vector2 last) const;

  void OnStart() override;
  void OnFinish() override;
  void ScatteredUpdate() override;
  void Draw(IDebugDrawer& drawer) override;

 private:
  using DropCounts = std::vector<std::pair<const DropDef*, int>>;

  bool CanStandAt(Vector2 place) const;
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
