#include "definitions/BaseDataFacade.h"

#include <fmt/format.h>

#include <atomic>
#include <list>
#include <mutex>
#include <set>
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
void FillTable(Table& table, const List<T>& defs, const char* name) {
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

// Keeps all sets of definitions, since references to them may still be in use. The first one is empty. There
// are only a few: a new session usually receives the same definitions, which don't make a new set.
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
  std::set<std::string_view> filled;
  const auto fill = [&](auto& table, const auto& defs, const char* name) {
    FillTable(table, defs, name);
    filled.insert(name);
  };
  fill(WeaponDefs, _dto.WeaponDefs, "WeaponDefs");
  fill(BackPackDefs, _dto.BackPackDefs, "BackPackDefs");
  fill(PerkDefs, _dto.PerkDefs, "PerkDefs");
  fill(SkinDefs, _dto.SkinDefs, "SkinDefs");
  fill(InventoryItems, _dto.WeaponDefs, "InventoryItems");
  fill(InventoryItems, _dto.BackPackDefs, "InventoryItems");
  fill(InventoryItems, _dto.PerkDefs, "InventoryItems");
  fill(InventoryItems, _dto.SkinDefs, "InventoryItems");
  fill(ItemUpgradeDefs, _dto.ItemUpgradeDefs, "ItemUpgradeDefs");
  fill(LevelDefs, _dto.LevelDefs, "LevelDefs");
  fill(EnemySettingsDefs, _dto.EnemySettingsDefs, "EnemySettingsDefs");
  fill(EnemyViewDefs, _dto.EnemyViewDefs, "EnemyViewDefs");
  fill(ObstacleDefs, _dto.ObstacleDefs, "ObstacleDefs");
  fill(DecorDefs, _dto.DecorDefs, "DecorDefs");
  fill(TrapDefs, _dto.TrapDefs, "TrapDefs");
  fill(DropDefs, _dto.DropDefs, "DropDefs");
  fill(StuffDefs, _dto.StuffDefs, "StuffDefs");
  fill(ChestDefs, _dto.ChestDefs, "ChestDefs");
  fill(ChestBattlePointDefs, _dto.ChestBattlePointDefs, "ChestBattlePointDefs");
  fill(ResourceDefs, _dto.ResourceDefs, "ResourceDefs");
  fill(ShopItems, _dto.ShopItemDefs, "ShopItemDefs");
  fill(SoundFxItems, _dto.SoundFxDefs, "SoundFxDefs");
  fill(MatchmakingStickerDefs, _dto.MatchmakingStickerDefs, "MatchmakingStickerDefs");
  fill(AttributeModifiers, _dto.AtributeModifiers, "AtributeModifiers");
  fill(Attributes, _dto.Atributes, "Atributes");
  fill(StatusEffectDefs, _dto.StatusEffectDefs, "StatusEffectDefs");

  for (const Form::Member& member : FormOf<DefinitionsDto>().members) {
    const bool hasIds = member.form->kind == Form::Kind::List && member.form->item->members[0].name == "Id";
    if (hasIds && !filled.contains(member.name)) {
      throw std::logic_error(fmt::format("{} have no table.", member.name));
    }
  }
}

}  // namespace kelpo
