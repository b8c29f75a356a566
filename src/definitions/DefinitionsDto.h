#pragma once

#include "definitions/AttributeDef.h"
#include "definitions/BackPackDef.h"
#include "definitions/ChestDef.h"
#include "definitions/CommonSettings.h"
#include "definitions/DecorDef.h"
#include "definitions/DropDef.h"
#include "definitions/EnemySettings.h"
#include "definitions/EnemyViewDef.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/ItemUpgradeDef.h"
#include "definitions/LevelDef.h"
#include "definitions/MatchmakingStickerDef.h"
#include "definitions/ObstacleDef.h"
#include "definitions/PerkDef.h"
#include "definitions/PlayerDef.h"
#include "definitions/RankDef.h"
#include "definitions/ResourceDef.h"
#include "definitions/ScheduleLocationDefs.h"
#include "definitions/ShopItemDef.h"
#include "definitions/SkinDef.h"
#include "definitions/SoundFxDef.h"
#include "definitions/StatusEffectDef.h"
#include "definitions/StuffDef.h"
#include "definitions/TrapDef.h"
#include "definitions/UserNameParts.h"
#include "definitions/WeaponDef.h"
#include "protocol/Form.h"

namespace kelpo {

// All the game's definitions, as the server sends them at every start. Include this file only to create or
// decode them. Other code reads them through BaseDataFacade and includes only the records that it uses.
struct DefinitionsDto {
  List<WeaponDef> WeaponDefs;
  List<PerkDef> PerkDefs;
  List<BackPackDef> BackPackDefs;
  List<SkinDef> SkinDefs;
  List<ItemUpgradeDef> ItemUpgradeDefs;
  List<EnemySettings> EnemySettingsDefs;
  List<LevelDef> LevelDefs;
  List<ObstacleDef> ObstacleDefs;
  List<DecorDef> DecorDefs;
  List<TrapDef> TrapDefs;
  List<SoundFxDef> SoundFxDefs;
  List<EnemyViewDef> EnemyViewDefs;
  List<DropDef> DropDefs;
  List<ShopItemDef> ShopItemDefs;
  List<ChestDef> ChestDefs;
  List<StuffDef> StuffDefs;
  Optional<kelpo::CommonSettings> CommonSettings;
  List<RankDef> RanksDef;
  Optional<kelpo::PlayerDef> PlayerDef;
  List<StatusEffectDef> StatusEffectDefs;
  List<MatchmakingStickerDef> MatchmakingStickerDefs;
  List<AttributeDef> Atributes;
  List<AttributeModifierDef> AtributeModifiers;
  List<ChestBattlePointDef> ChestBattlePointDefs;
  List<ResourceDef> ResourceDefs;
  Optional<kelpo::ResourceExpire> ResourceExpire;
  Optional<kelpo::InitialInventoryDef> InitialInventoryDef;
  Optional<kelpo::UserNameParts> UserNameParts;
  Optional<kelpo::ScheduleLocationDefs> ScheduleLocationDefs;

  RECORD(DefinitionsDto, "Brantix.Common.StaticData.Models", WeaponDefs, PerkDefs, BackPackDefs, SkinDefs,
         ItemUpgradeDefs, EnemySettingsDefs, LevelDefs, ObstacleDefs, DecorDefs, TrapDefs, SoundFxDefs,
         EnemyViewDefs, DropDefs, ShopItemDefs, ChestDefs, StuffDefs, CommonSettings, RanksDef, PlayerDef,
         StatusEffectDefs, MatchmakingStickerDefs, Atributes, AtributeModifiers, ChestBattlePointDefs,
         ResourceDefs, ResourceExpire, InitialInventoryDef, UserNameParts, ScheduleLocationDefs)

  // Defined in the .cpp file, like the form below, because they take long to compile.
  DefinitionsDto();
  DefinitionsDto(DefinitionsDto&&) noexcept;
  DefinitionsDto& operator=(DefinitionsDto&&) noexcept;
  ~DefinitionsDto();
};

extern template const Form& FormOf<DefinitionsDto>();

}  // namespace kelpo
