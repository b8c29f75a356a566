#include "match/level/Arena.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/ChestDef.h"
#include "definitions/DropDef.h"
#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/LevelDef.h"
#include "definitions/StuffDef.h"
#include "foundation/Color.h"
#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "match/PhysicsHelpers.h"
#include "match/PhysicsWorld.h"
#include "match/enemies/BlackEnemy.h"
#include "match/enemies/EnemySpawnZone.h"
#include "match/enemies/FatEnemy.h"
#include "match/enemies/WaveGenerator.h"
#include "match/level/Collector.h"
#include "match/level/CollectorCreator.h"
#include "match/level/DebugDotsDrawable.h"
#include "match/level/DropPositionGenerator.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/level/Pickup.h"
#include "match/perks/Magnet.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "pathfinding/PathWorld.h"
#include "physics/QuibWorld.h"

namespace kelpo {
namespace {

constexpr float DropRadius = 0.2f;
constexpr float MinNearestPlayerDistanceToSpawn = 3;
constexpr int PreloadedKelpos = 50;
constexpr int MaxDrops = 100;  // of one kind, from one chest

const DropDef& Kelpo() { return BaseDataFacade::Instance().DropDefs.First("Kelpos1"); }

// Calls `make` with the class of this kind of enemy.
template <typename TMake>
decltype(auto) WithClassOf(const EnemySubType& subType, TMake make) {
  const std::string_view view = subType.EnemyViewDef().Name;
  if (view == "Black") return make(std::type_identity<BlackEnemy>());
  if (view == "Fat") return make(std::type_identity<FatEnemy>());
  return make(std::type_identity<Enemy>());
}

template <typename T>
int SumOfWeights(const List<T>& items) {
  int sum = 0;
  for (const T& item : items) sum += item.Weight;
  return sum;
}

}  // namespace

Arena::Arena() = default;
Arena::~Arena() = default;

void Arena::OnStart() {
  const LevelDef& level = Match->LevelDef();
  const EnemySettings& enemies = Match->EnemySettings();
  _chestItemGenerator = ChestItemGenerator(kelpo::Rnd(Rnd->NextRaw()));
  Rect = level.Rect;
  PhysicsWorld = &Create<kelpo::PhysicsWorld>();
  for (const EnemySpawnZoneInfo& zone : level.EnemySpawnZones) {
    Create<EnemySpawnZone>([&](EnemySpawnZone& it) {
      it.Capacity = enemies.GetSpawnZoneCapacity(zone.Size);
      it.SpawnArea = zone.SpawnArea;
    });
  }
  Create<WaveGenerator>();
  PickupPool = &Create<ModelPool<Pickup>>();
  EnemyPool = &Create<ModelPool<Enemy>>();
  CollectorCreator = &Create<kelpo::CollectorCreator>();
  CreateObjects();
  PreloadModels();
  Create<DebugDotsDrawable>();
}

void Arena::CreateObjects() {
  _pathWorld = std::make_unique<PathWorld>(Rect);
  Node->Container->AddResolver<PathWorld>([world = _pathWorld.get()](const Entity*) { return world; });
  for (const LevelDef::ObjectOnLevel& object : Match->LevelDef().Objects) {
    if (object.Type != ObjectType::Obstacle) continue;
    Create<Obstacle>([&](Obstacle& it) {
      it.Position = object.Position;
      it.Rotation = object.Rotation;
      it.Scale = object.Scale;
      it.ObstacleDefId = object.DefId;
    });
  }
}

// Creates enough enemies and kelpos in the pools that none have to be created during play.
void Arena::PreloadModels() {
  const EnemySettings& settings = Match->EnemySettings();
  const int typeWeights = SumOfWeights(settings.EnemyTypes);
  for (const EnemyType& type : settings.EnemyTypes) {
    const int subTypeWeights = SumOfWeights(type.SubTypes);
    for (const EnemySubType& subType : type.SubTypes) {
      const int count = Mathf::CeilToInt(float(type.Weight) / float(typeWeights) * float(subType.Weight) /
                                         float(subTypeWeights) * float(settings.MaxEnemies));
      for (int i = 0; i < count; ++i) WarmUpEnemy({type.Id, subType.Id});
    }
  }
  for (int i = 0; i < PreloadedKelpos; ++i) {
    PickupPool->WarmUp([id = Kelpo().Id](Pickup& it) { it.DropDefId = id; });
  }
}

Enemy& Arena::CreateEnemy(const EnemyDescriptor& descriptor, int waveNumber, Vector2 position) {
  const EnemySubType& subType =
      Match->EnemySettings().GetEnemySubType(descriptor.EnemyTypeId, descriptor.EnemySubTypeId);
  return WithClassOf(subType, [&]<typename T>(std::type_identity<T>) -> Enemy& {
    return EnemyPool->GetOrCreate<T>([&](const T& it) { return it.EnemyDescriptor == descriptor; },
                                     [&](T& it) {
                                       it.Position = position;
                                       it.EnemyDescriptor = descriptor;
                                       it.WaveNumber = waveNumber;
                                     });
  });
}

void Arena::WarmUpEnemy(const EnemyDescriptor& descriptor) {
  const EnemySubType& subType =
      Match->EnemySettings().GetEnemySubType(descriptor.EnemyTypeId, descriptor.EnemySubTypeId);
  WithClassOf(subType, [&]<typename T>(std::type_identity<T>) {
    EnemyPool->WarmUp<T>([&](T& it) {
      it.EnemyDescriptor = descriptor;
      it.WaveNumber = 1;
    });
  });
}

void Arena::OpenChestAt(const ChestDef& chest, Vector2 position) {
  DropCounts drops;
  for (const ItemOutOfChest& item : _chestItemGenerator.GenerateItemsFromChest(chest)) {
    const StuffDef& stuff = StuffDefOf(item);
    if (stuff.Is(StuffTypeCode::Loot))
      drops.emplace_back(&BaseDataFacade::Instance().DropDefs[stuff.EntityId],
                         std::min(item.Amount, MaxDrops));
  }
  CreatePickups(position, drops);
}

void Arena::CreateKelposAt(Vector2 position, int count) { CreatePickups(position, {{&Kelpo(), count}}); }

void Arena::CreateWeaponAt(Vector2 position, std::string_view name, int count) {
  CreatePickups(position, {{&BaseDataFacade::Instance().DropDefs.First(name), count}});
}

void Arena::CreatePickups(Vector2 position, const DropCounts& drops) {
  int total = 0;
  for (const auto& [drop, count] : drops) total += std::max(count, 0);
  const std::vector<Vector2> places = DropPositionGenerator::Generate(total, position, DropRadius);
  const std::vector<Magnet*> magnets = GetAll<Magnet>();
  auto place = places.begin();
  for (const auto& [drop, count] : drops) {
    for (int i = 0; i < count; ++i) {
      const int id = drop->Id;
      Pickup& pickup = PickupPool->GetOrCreate([id](const Pickup& it) { return it.DropDefId == id; },
                                               [&](Pickup& it) {
                                                 it.Position = *place++;
                                                 it.DropDefId = id;
                                               });
      TryPullByMagnets(magnets, pickup);
    }
  }
}

// Tries only the nearest magnet. The others find the pickup in their own steps.
void Arena::TryPullByMagnets(const std::vector<Magnet*>& magnets, Pickup& pickup) {
  const auto nearest = std::ranges::min_element(magnets, {}, [&](const Magnet* magnet) {
    return (magnet->Position() - pickup.Position()).SqrMagnitude();
  });
  if (nearest != magnets.end()) (*nearest)->TryPullPickup(pickup);
}

Vector2 Arena::DrawPlace(const std::function<Vector2()>& draw) const {
  constexpr int MaxDraws = 100;
  Vector2 place = draw();
  for (int i = 1; i < MaxDraws && !CanStandAt(place); ++i) place = draw();
  return place;
}

void Arena::KeepInside(QuibBody& body, Vector2 last) const {
  if (!CanStandAt(body.Position()) && CanStandAt(last)) body.SetPosition(last);
}

bool Arena::CanStandAt(Vector2 place) const {
  return Rect->Contains(place) && QuibWorld->QueryPoint(place, BelongsTo<Obstacle>).empty();
}

void Arena::ScatteredUpdate() {
  if (Match->State == MatchState::InProgress) ProcessRespawnPlayers();
}

// Spawns at most one player per call.
void Arena::ProcessRespawnPlayers() {
  const std::vector<Player*> players = GetAll<Player>();
  const auto waiting = std::ranges::find_if(players, [](const Player* player) {
    return player->Profile->State == ProfileState::Connected &&
           player->GameState == PlayerGameState::WaitingForSpawn;
  });
  if (waiting == players.end()) return;
  const PlayerSpawnZoneInfo* const zone = FindSpawnZone();
  if (zone == nullptr) return;

  const Vector2 position = DrawPlace([&] { return zone->SpawnArea.GetRndPointInside(*Rnd); });
  Info(LogOf<Arena>(), [&] {
    return fmt::format("Spawning player {} at {}", (*waiting)->Profile->NetId->Id, position.ToString());
  });
  (*waiting)->SpawnAt(position);
}

// Returns the zone that is farthest from all living players, or null if none is far enough.
const PlayerSpawnZoneInfo* Arena::FindSpawnZone() {
  std::vector<Player*> alive = GetAll<Player>();
  std::erase_if(alive, [](const Player* player) { return player->IsDead; });
  const auto& zones = Match->LevelDef().PlayerSpawnZones;
  if (alive.empty()) {
    std::vector<int> weights;
    for (const PlayerSpawnZoneInfo& zone : zones) weights.push_back(zone.Capacity);
    return &zones.at(Rnd->GetWeighted(weights));
  }

  const PlayerSpawnZoneInfo* best = nullptr;
  float bestMargin = MinNearestPlayerDistanceToSpawn;
  for (const PlayerSpawnZoneInfo& zone : zones) {
    float margin = Mathf::Infinity;
    for (const Player* player : alive) {
      const float distance = Vector2::Distance(player->ServerPosition(), zone.SpawnArea.Center());
      margin = std::min(margin, distance - zone.SpawnArea.width);
    }
    if (margin <= bestMargin) continue;
    best = &zone;
    bestMargin = margin;
  }
  return best;
}

void Arena::OnFinish() {
  Destroy(PhysicsWorld);
  for (Player* player : GetAll<Player>()) {
    player->ForceDestroy = true;
    Destroy(player);
  }
  for (Collector* collector : GetAll<Collector>()) {
    collector->ForceDestroy = true;
    Destroy(collector);
  }
  DestroyAll<Pickup>();
  DestroyAll<Obstacle>();
  DestroyAll<Enemy>();
  DestroyAll<EnemySpawnZone>();
  DestroyAll<WaveGenerator>();
  DestroyAll<ModelPool<Pickup>>();
  DestroyAll<ModelPool<Enemy>>();
  DestroyAll<kelpo::CollectorCreator>();
  DestroyAll<DebugDotsDrawable>();
}

void Arena::Draw(IDebugDrawer& drawer) {
  for (const PlayerSpawnZoneInfo& zone : Match->LevelDef().PlayerSpawnZones)
    DrawRect(drawer, Color::Blue, zone.SpawnArea);
}

}  // namespace kelpo
