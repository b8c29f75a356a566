#pragma once

#include "definitions/EnemySettings.h"
#include "definitions/Shapes.h"

namespace kelpo {

// The game uses only Obstacle, Decal and Decor; the others are for the level editor.
ENUMERATION(ObjectType, "Brantix.Common.StaticData.Models.Level.LevelDef", Obstacle = 1, Decal, Decor, Enemy,
            EnemySpawnZone, PlayerSpawnZone, Trap, CollectorSpawnZone, EditorBrush, EditorTexture,
            TilingBrush)

struct PlayerSpawnZoneInfo {
  Rect SpawnArea;
  std::int32_t Capacity = 0;  // weight in the random choice of a zone while no player is alive

  RECORD(PlayerSpawnZoneInfo, "Brantix.Common.StaticData.Models.Level", SpawnArea, Capacity)
};

struct EnemySpawnZoneInfo {
  Rect SpawnArea;
  EnemySpawnZoneSize Size{};

  RECORD(EnemySpawnZoneInfo, "Brantix.Common.StaticData.Models.Level", SpawnArea, Size)
};

struct CollectorSpawnZoneInfo {
  Rect SpawnArea;
  std::int32_t CollectorId = -1;  // negative: for any collector, one at a time

  RECORD(CollectorSpawnZoneInfo, "Brantix.Common.StaticData.Models.Level", SpawnArea, CollectorId)
};

// A collector appears at the start of the match, unless SpawnAfterFillCount or SpawnAfterSeconds is set.
struct CollectorInfo {
  std::int32_t Id = 0;
  std::int32_t Capacity = 0;
  std::int32_t TransferPackSize = 0;
  std::int32_t TransferPackLoadTimeMs = 0;
  std::int32_t SpawnDelayMs = 0;         // from being full to coming back; 0: it doesn't come back
  std::int32_t SpawnAfterFillCount = 0;  // appears SpawnDelayMs after this many full collectors; 0: not set
  std::int32_t SpawnAfterSeconds = 0;    // 0: not set
  String GraphicsName;                   // skeletons: "rigs_collectors_" + GraphicsName + "_idle" or "_blink"

  RECORD(CollectorInfo, "Brantix.Common.StaticData.Models.Level", Id, Capacity, TransferPackSize,
         TransferPackLoadTimeMs, SpawnDelayMs, SpawnAfterFillCount, SpawnAfterSeconds, GraphicsName)
};

struct SpecificEnemyReward {
  String SubTypeName;
  std::int32_t Points = 0;

  RECORD(SpecificEnemyReward, "Brantix.Common.StaticData.Models.Level", SubTypeName, Points)
};

// The points that players get for what they do.
struct ActivityRewards {
  std::int32_t KillRegularZombie = 0;  // for enemies that aren't in SpecificEnemyRewards
  std::int32_t PutOneKelpo = 0;
  std::int32_t KillAssistance = 0;
  List<SpecificEnemyReward> SpecificEnemyRewards;

  // Returns null if this kind of enemy has no reward of its own.
  const SpecificEnemyReward* GetSpecificEnemyReward(const EnemySubType& subType) const;

  RECORD(ActivityRewards, "Brantix.Common.StaticData.Models.Level", KillRegularZombie, PutOneKelpo,
         KillAssistance, SpecificEnemyRewards)
};

// The same for bots. If a number is absent, bots get the same points as players.
struct BotActivityRewards {
  Optional<std::int32_t> KillRegularZombie;
  Optional<std::int32_t> PutOneKelpo;
  Optional<std::int32_t> KillAssistance;
  List<SpecificEnemyReward> SpecificEnemyRewards;

  const SpecificEnemyReward* GetSpecificEnemyReward(const EnemySubType& subType) const;

  RECORD(BotActivityRewards, "Brantix.Common.StaticData.Models.Level", KillRegularZombie, PutOneKelpo,
         KillAssistance, SpecificEnemyRewards)
};

// The experience of a match, before the multiplier of the finishing place.
struct MatchRewards {
  Optional<IntegerInterval> Experience;

  RECORD(MatchRewards, "Brantix.Common.StaticData.Models.Level", Experience)
};

// A tiled piece of ground; only the level editor reads it.
struct TilingBrushInfo {
  String BrushSpriteName;
  String TextureSpriteName;
  Vector2 Position;
  float Rotation = 0;
  Vector2 Scale;

  RECORD(TilingBrushInfo, "Brantix.Common.StaticData.Models.Level", BrushSpriteName, TextureSpriteName,
         Position, Rotation, Scale)
};

inline constexpr int TutorialLevel = 7;  // the id of the level in which the tutorial takes place

// A level, also called location: the arena of a match and its rules. Its EnemySettings have the same id.
struct LevelDef {
  struct ObjectOnLevel {
    ObjectType Type{};
    String DefName;          // the sprite of a decal or decor
    std::int32_t DefId = 0;  // the ObstacleDef or DecorDef
    Vector2 Position;
    float Rotation = 0;  // degrees
    Vector2 Scale{1, 1};

    RECORD(ObjectOnLevel, "Brantix.Common.StaticData.Models.Level.LevelDef", Type, DefName, DefId, Position,
           Rotation, Scale)
  };

  std::int32_t Id = 0;
  kelpo::Rect Rect;
  std::int32_t DurationInSeconds = 0;
  Optional<kelpo::ActivityRewards> ActivityRewards;
  Optional<kelpo::MatchRewards> MatchRewards;
  List<ObjectOnLevel> Objects;
  List<TilingBrushInfo> TileBrushes;
  List<PlayerSpawnZoneInfo> PlayerSpawnZones;
  List<EnemySpawnZoneInfo> EnemySpawnZones;
  List<CollectorSpawnZoneInfo> CollectorSpawnZones;
  List<CollectorInfo> Collectors;
  Vector2 HugeBackgroundOriginalSize;  // in pixels
  std::int32_t MatchStartCountdownInSeconds = 0;
  Optional<kelpo::BotActivityRewards> BotActivityRewards = kelpo::BotActivityRewards{};

  RECORD(LevelDef, "Brantix.Common.StaticData.Models.Level", Id, Rect, DurationInSeconds, ActivityRewards,
         MatchRewards, Objects, TileBrushes, PlayerSpawnZones, EnemySpawnZones, CollectorSpawnZones,
         Collectors, HugeBackgroundOriginalSize, MatchStartCountdownInSeconds, BotActivityRewards)
};

}  // namespace kelpo
