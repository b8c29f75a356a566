#include "definitions/BaseDataFacade.h"

#include <fmt/format.h>

#include <atomic>
#include <list>
#include <mutex>
#include <stdexcept>

#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

auto KeyOf(const AttributeDef& def) { return def.Type; }
auto KeyOf(const StatusEffectDef& def) { return def.Type; }
template <typename T>
auto KeyOf(const T& def) {
  return def.Id;
}

template <typename Table, typename T>
void Fill(Table& table, const List<T>& defs, const char* name) {
  if (defs.IsAbsent()) throw std::invalid_argument(fmt::format("{} are missing.", name));
  try {
    for (const T& def : defs) table.Add(KeyOf(def), def);
  } catch (const std::invalid_argument& e) {
    throw std::invalid_argument(fmt::format("{}: {}", name, e.what()));
  }
}

std::map<std::string, BaseDataFacade::Texts, std::less<>> TheLocaleStrings;

}  // namespace

struct BaseDataFacade::Set {
  DefinitionsDto dto;
  Bytes cache;
  BaseDataFacade facade{dto, cache};
};

// Every set that ever held, for somebody may still read it; the first one is empty. There are few: a new
// start of the session brings the same definitions again.
struct BaseDataFacade::History {
  std::mutex mutex;
  std::list<Set> sets = std::list<Set>(1);
  std::atomic<const BaseDataFacade*> current = &sets.front().facade;
};

BaseDataFacade::History& BaseDataFacade::TheHistory() {
  static History history;
  return history;
}

const BaseDataFacade& BaseDataFacade::Instance() {
  return *TheHistory().current.load(std::memory_order_acquire);
}

void BaseDataFacade::InitFromDto(DefinitionsDto dto, Bytes cache) {
  History& history = TheHistory();
  const std::lock_guard lock(history.mutex);
  if (!cache.empty() && cache == Instance().ToCache()) return;

  std::list<Set> set;
  set.emplace_back(std::move(dto), std::move(cache)).facade.BuildTables();
  history.sets.splice(history.sets.end(), set);
  history.current.store(&history.sets.back().facade, std::memory_order_release);
}

const std::map<std::string, BaseDataFacade::Texts, std::less<>>& BaseDataFacade::LocaleStrings() {
  return TheLocaleStrings;
}

void BaseDataFacade::InitLocaleStrings(std::map<std::string, Texts, std::less<>> localeStrings) {
  TheLocaleStrings = std::move(localeStrings);
}

BaseDataFacade::BaseDataFacade(const DefinitionsDto& dto, const Bytes& cache)
    : CommonSettings(dto.CommonSettings),
      PlayerDef(dto.PlayerDef),
      ScheduleLocationDefs(dto.ScheduleLocationDefs),
      ResourceExpire(dto.ResourceExpire),
      InitialInventoryDef(dto.InitialInventoryDef),
      UserNameParts(dto.UserNameParts),
      PlayerLevels(dto.RanksDef),
      _dto(dto),
      _cache(cache) {}

void BaseDataFacade::BuildTables() {
  Fill(WeaponDefs, _dto.WeaponDefs, "WeaponDefs");
  Fill(BackPackDefs, _dto.BackPackDefs, "BackPackDefs");
  Fill(PerkDefs, _dto.PerkDefs, "PerkDefs");
  Fill(SkinDefs, _dto.SkinDefs, "SkinDefs");
  Fill(InventoryItems, _dto.WeaponDefs, "InventoryItems");
  Fill(InventoryItems, _dto.BackPackDefs, "InventoryItems");
  Fill(InventoryItems, _dto.PerkDefs, "InventoryItems");
  Fill(InventoryItems, _dto.SkinDefs, "InventoryItems");
  Fill(ItemUpgradeDefs, _dto.ItemUpgradeDefs, "ItemUpgradeDefs");
  Fill(LevelDefs, _dto.LevelDefs, "LevelDefs");
  Fill(EnemySettingsDefs, _dto.EnemySettingsDefs, "EnemySettingsDefs");
  Fill(EnemyViewDefs, _dto.EnemyViewDefs, "EnemyViewDefs");
  Fill(ObstacleDefs, _dto.ObstacleDefs, "ObstacleDefs");
  Fill(DecorDefs, _dto.DecorDefs, "DecorDefs");
  Fill(TrapDefs, _dto.TrapDefs, "TrapDefs");
  Fill(DropDefs, _dto.DropDefs, "DropDefs");
  Fill(StuffDefs, _dto.StuffDefs, "StuffDefs");
  Fill(ChestDefs, _dto.ChestDefs, "ChestDefs");
  Fill(ChestBattlePointDefs, _dto.ChestBattlePointDefs, "ChestBattlePointDefs");
  Fill(ResourceDefs, _dto.ResourceDefs, "ResourceDefs");
  Fill(ShopItems, _dto.ShopItemDefs, "ShopItemDefs");
  Fill(SoundFxItems, _dto.SoundFxDefs, "SoundFxDefs");
  Fill(MatchmakingStickerDefs, _dto.MatchmakingStickerDefs, "MatchmakingStickerDefs");
  Fill(AttributeModifiers, _dto.AtributeModifiers, "AtributeModifiers");
  Fill(Attributes, _dto.Atributes, "Atributes");
  Fill(StatusEffectDefs, _dto.StatusEffectDefs, "StatusEffectDefs");
}

}  // namespace kelpo
