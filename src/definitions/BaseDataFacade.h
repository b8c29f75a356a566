#pragma once

#include <functional>
#include <map>
#include <string>

#include "definitions/DefTable.h"
#include "protocol/Nullable.h"

namespace kelpo {

struct AttributeDef;
struct AttributeModifierDef;
struct BackPackDef;
struct BaseInventoryItemDef;
struct ChestBattlePointDef;
struct ChestDef;
struct CommonSettings;
struct DecorDef;
struct DefinitionsDto;
struct DropDef;
struct EnemySettings;
struct EnemyViewDef;
struct InitialInventoryDef;
struct ItemUpgradeDef;
struct LevelDef;
struct MatchmakingStickerDef;
struct ObstacleDef;
struct PerkDef;
struct PlayerDef;
struct RankDef;
struct ResourceDef;
struct ResourceExpire;
struct ScheduleLocationDefs;
struct ShopItemDef;
struct SkinDef;
struct SoundFxDef;
struct StatusEffectDef;
struct StuffDef;
struct TrapDef;
struct UserNameParts;
struct WeaponDef;
enum class AttributeType : std::int32_t;
enum class StatusEffectType : std::int32_t;

// The game's definitions, looked up by id:
//
//   const LevelDef& level = BaseDataFacade::Instance().LevelDefs[match.LocationId];
//
// Thread-safe: the network thread may set new definitions while other threads read the old ones. A set of
// definitions never changes. InitFromDto builds a new set and then replaces the current one atomically; if
// the new definitions are invalid, it throws and the current set stays. References to old definitions remain
// valid until the process ends.
class BaseDataFacade {
 public:
  using Texts = std::map<std::string, std::string, std::less<>>;  // by key

  // The current definitions. Empty before the first call of InitFromDto.
  static const BaseDataFacade& Instance();

  // `cache` contains the bytes from which the definitions were decoded. If the current definitions have the
  // same bytes, nothing changes.
  static void InitFromDto(DefinitionsDto dto, Bytes cache = {});

  // The texts of the client and its server, by the name of the language. Only for the main thread.
  static const std::map<std::string, Texts, std::less<>>& LocaleStrings();
  static void InitLocaleStrings(std::map<std::string, Texts, std::less<>> localeStrings);

  BaseDataFacade(const BaseDataFacade&) = delete;

  const DefinitionsDto& ToDto() const { return _dto; }
  const Bytes& ToCache() const { return _cache; }

  DefTable<BaseInventoryItemDef> InventoryItems;  // weapons, backpacks, perks and skins
  DefTable<WeaponDef> WeaponDefs;
  DefTable<PerkDef> PerkDefs;
  DefTable<BackPackDef> BackPackDefs;
  DefTable<SkinDef> SkinDefs;
  DefTable<ItemUpgradeDef> ItemUpgradeDefs;
  DefTable<LevelDef> LevelDefs;
  DefTable<EnemySettings> EnemySettingsDefs;  // by the id of the level
  DefTable<EnemyViewDef> EnemyViewDefs;
  DefTable<ObstacleDef> ObstacleDefs;
  DefTable<DecorDef> DecorDefs;
  DefTable<TrapDef> TrapDefs;
  DefTable<DropDef> DropDefs;
  DefTable<StuffDef> StuffDefs;
  DefTable<ChestDef> ChestDefs;
  DefTable<ChestBattlePointDef> ChestBattlePointDefs;
  DefTable<ResourceDef> ResourceDefs;
  DefTable<ShopItemDef> ShopItems;
  DefTable<SoundFxDef> SoundFxItems;
  DefTable<MatchmakingStickerDef> MatchmakingStickerDefs;
  DefTable<AttributeModifierDef> AttributeModifiers;
  DefTable<AttributeDef, AttributeType> Attributes;
  DefTable<StatusEffectDef, StatusEffectType> StatusEffectDefs;

  const Optional<kelpo::CommonSettings>& CommonSettings;
  const Optional<kelpo::PlayerDef>& PlayerDef;
  const Optional<kelpo::ScheduleLocationDefs>& ScheduleLocationDefs;
  const Optional<kelpo::ResourceExpire>& ResourceExpire;
  const Optional<kelpo::InitialInventoryDef>& InitialInventoryDef;
  const Optional<kelpo::UserNameParts>& UserNameParts;
  const List<RankDef>& PlayerLevels;

 private:
  struct Set;
  struct History;
  static History& TheHistory();

  BaseDataFacade(const DefinitionsDto& dto, const Bytes& cache);  // keeps references to both
  void BuildTables();

  const DefinitionsDto& _dto;
  const Bytes& _cache;
};

}  // namespace kelpo
