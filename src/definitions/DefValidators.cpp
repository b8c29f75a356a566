#include "definitions/DefValidators.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <utility>

#include "definitions/BaseDataFacade.h"
#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

constexpr std::chrono::seconds MaxPeriod(1'000'000'000);
constexpr int MaxPoints = 100'000;  // for one event: the sum of a long match still fits into 32 bits

// Throws an invalid_argument with the text of the fault, unless `holds`. The details are evaluated in any
// case, so they must not read anything that may be missing.
template <typename... T>
void Require(bool holds, fmt::format_string<const T&...> fault, const T&... details) {
  if (!holds) throw std::invalid_argument(fmt::format(fault, details...));
}

// Returns the definition with this id or name, which `owner` needs. Throws if the table lacks it.
template <typename TTable, typename TKey>
const auto& RequireIn(const TTable& table, const char* tableName, const TKey& key, const std::string& owner) {
  const auto* definition = table.Find(key);
  Require(definition != nullptr, "{}: {} is not present in {}", owner, key, tableName);
  return *definition;
}

// Finds the first record that is missing within a value. `path` leads to the value, such as "LevelDefs[2]".
void RequireComplete(const Form& form, const void* value, const std::string& path) {
  constexpr std::string_view Optional[] = {"Flamethrower", "Animations", "BotActivityRewards"};  // not needed
  for (const Form::Member& member : form.members) {
    if (std::ranges::find(Optional, member.name) != std::end(Optional)) continue;
    RequireComplete(*member.form, member.In(value), fmt::format("{}.{}", path, member.name));
  }
  if (form.holder == nullptr) return;
  const bool isOptional = form.kind == Form::Kind::Optional;
  const std::size_t count = form.holder->count(value);
  Require(!isOptional || count > 0, "{} is missing", path);
  for (std::size_t i = 0; i < count; ++i) {
    RequireComplete(*form.item, form.holder->at(value, i),
                    isOptional ? path : fmt::format("{}[{}]", path, i));
  }
}

bool IsValid(const Optional<IntegerInterval>& interval) {
  return interval.has_value() && interval->Min <= interval->Max;
}

// Finds records and names that are missing: no match could start, or errors would follow each other in it.
void ValidateSettings(const BaseDataFacade& defs) {
  constexpr std::string_view Complete[] = {
      "PlayerDef",           "CommonSettings", "EnemySettingsDefs", "EnemyViewDefs",       "ObstacleDefs",
      "LevelDefs",           "TrapDefs",       "DropDefs",          "InitialInventoryDef", "UserNameParts",
      "ScheduleLocationDefs"};
  for (const Form::Member& member : FormOf<DefinitionsDto>().members) {
    if (std::ranges::find(Complete, member.name) != std::end(Complete))
      RequireComplete(*member.form, member.In(&defs.ToDto()), std::string(member.name));
  }
  Require(!defs.UserNameParts->FirstNames.empty() && !defs.UserNameParts->LastNames.empty(),
          "UserNameParts need FirstNames and LastNames, as bots have names, too");
  Require(defs.CommonSettings->FoamBlaster->MinRadius > 0,
          "CommonSettings.FoamBlaster: without a MinRadius above 0, foam can't fly");
  Require(defs.CommonSettings->Boomerang->Length != 0,
          "CommonSettings.Boomerang: with a Length of 0, boomerangs can't fly");
  constexpr int MaxMultiplier = 1000;
  for (const auto& [place, multiplier] : defs.CommonSettings->PlaceMultipliers) {
    Require(multiplier >= 0 && multiplier <= MaxMultiplier,
            "CommonSettings.PlaceMultipliers: the one of place {} is {}, not from 0 to {}", place,
            multiplier.Value, MaxMultiplier);
  }
}

// Finds items whose upgrades or attribute modifiers aren't defined, or that nobody could use. Also finds
// kinds of items that bots need and that don't exist.
void ValidateItems(const BaseDataFacade& defs) {
  std::set<InventoryItemType> types;
  for (const BaseInventoryItemDef& item : defs.InventoryItems) {
    types.insert(item.ItemType());
    const std::string owner = fmt::format("Item {}", item.Id);
    RequireIn(defs.ItemUpgradeDefs, "ItemUpgradeDefs", item.UpgradeDefId, owner);
    std::set<AttributeType> modified;
    for (const auto& [attribute, id] : item.AttributeModifierIds) {
      const AttributeModifierDef& modifier =
          RequireIn(defs.AttributeModifiers, "AttributeModifiers", id, owner);
      Require(!modifier.LevelValues.empty(), "AttributeModifier {} has no LevelValues", id);
      Require(modified.insert(modifier.AttributeType).second, "{}: two AttributeModifiers change {}", owner,
              NameOf(modifier.AttributeType));
      Require(modifier.AttributeType == attribute, "{}: AttributeModifier {} changes {}, not {}", owner, id,
              NameOf(modifier.AttributeType), NameOf(attribute));
    }
    const bool isShown = !item.IsHiddenInArsenal && item.ItemType() != InventoryItemType::Skin;
    if (isShown) Require(item.Info.has_value(), "{} has no Info", owner);
  }
  for (const auto type : {InventoryItemType::BackPack, InventoryItemType::StandardWeapon,
                          InventoryItemType::UltimateWeapon, InventoryItemType::Skin}) {
    Require(types.contains(type), "There is no {}: bots need one", NameOf(type));
  }
}

// Finds items that a new player wears but that don't exist, don't fit their slot or are worn twice: new
// players couldn't play, or would be invisible.
void ValidateEquipment(const BaseDataFacade& defs) {
  using enum InventoryItemType;
  const InitialSlots& slots = *defs.InitialInventoryDef->InitialSlots;
  std::vector<std::pair<int, InventoryItemType>> worn{{slots.Skin, Skin},
                                                      {slots.Backpack, BackPack},
                                                      {slots.WeaponStandard, StandardWeapon},
                                                      {slots.WeaponUltimate, UltimateWeapon}};
  for (const int perk : slots.Perks) {
    worn.emplace_back(perk, Perk);
    Require(std::ranges::count(slots.Perks, perk) == 1, "InitialSlots: {} is twice in Perks", perk);
  }
  for (const auto& [id, type] : worn) {
    if (id < 1 && type != Skin && type != Perk) continue;  // an empty slot
    const BaseInventoryItemDef* item = defs.InventoryItems.Find(id);
    Require(item != nullptr && item->ItemType() == type, "InitialSlots: {} is not a {}", id, NameOf(type));
  }
}

// Finds what would make players invisible: weapons and backpacks without a picture, and slots without a name.
void ValidateLooks(const BaseDataFacade& defs) {
  const auto check = [](const auto& item) {
    Require(item.SkeletonDescription.has_value(), "Item {} has no SkeletonDescription", item.Id);
  };
  for (const WeaponDef& weapon : defs.WeaponDefs) check(weapon);
  for (const BackPackDef& bag : defs.BackPackDefs) check(bag);
  for (const Enumerator& slot : FormOf<PlayerSkeletonSlot>().enumerators) {
    Require(defs.PlayerDef->SlotNames.Find(PlayerSkeletonSlot(slot.number)) != nullptr,
            "PlayerDef.SlotNames lack {}", slot.name);
  }
}

// Finds weapons and traps that a match can't create, as a part is missing.
void ValidateWeaponsAndTraps(const BaseDataFacade& defs) {
  for (const WeaponDef& weapon : defs.WeaponDefs) {
    using enum ProjectileType;
    constexpr ProjectileType WithoutBullet[] = {DamageInSector, Hammer, Laser, Pierce, Flamethrower};
    if (std::ranges::count(WithoutBullet, weapon.Projectile) > 0) continue;
    Require(weapon.Bullet.has_value(), "Item {}: its Projectile needs a Bullet", weapon.Id);
    constexpr float MinRadius = 0.01f;  // physics needs an area; the settings have the radius of foam
    Require(weapon.Projectile == FoamBlasterBullet || weapon.Bullet->Radius >= MinRadius,
            "Item {}: its Bullet needs a Radius of at least {}", weapon.Id, MinRadius);
  }
  for (const auto& [trap, isNeeded] : {std::pair{"FirePuddle", defs.EnemyViewDefs.Find("Black") != nullptr},
                                       {"FrostPuddle", defs.PerkDefs.Find("Freeze") != nullptr}}) {
    if (isNeeded) Require(defs.TrapDefs.Find(trap) != nullptr, "{} is not present in TrapDefs", trap);
  }
}

// Finds faults in the schedule of levels, which the server follows, and levels in it whose matches would
// never end or be over before their players come. Clients don't read the schedule's times.
void ValidateSchedule(const BaseDataFacade& defs) {
  const auto& schedule = defs.ScheduleLocationDefs;
  constexpr std::chrono::seconds MinPeriod(1);
  Require(schedule->ExpirationPeriod >= MinPeriod && schedule->ExpirationPeriod <= MaxPeriod,
          "ScheduleLocationDefs: ExpirationPeriod is not from {} to {} seconds", MinPeriod.count(),
          MaxPeriod.count());
  for (const int id : schedule->LocationIds) {
    // Times in a match have 32 bits, for milliseconds.
    constexpr int LongestMatch = 2'000'000, LongestWait = 30;
    const int duration = RequireIn(defs.LevelDefs, "LevelDefs", id, "ScheduleLocationDefs").DurationInSeconds;
    Require(duration <= LongestMatch, "Level {}: DurationInSeconds is {}, more than {}", id, duration,
            LongestMatch);
    Require(defs.CommonSettings->MatchmakingDelay <= std::max(duration, LongestWait),
            "Level {}: its matches end before the MatchmakingDelay in CommonSettings", id);
  }
}

// Finds resources that expire after so long a time that players' profiles couldn't be read any more.
void ValidateResourceExpire(const BaseDataFacade& defs) {
  if (!defs.ResourceExpire.has_value()) return;
  for (const ResourceExpireConfig& config : defs.ResourceExpire->Expires) {
    Require(config.Period <= MaxPeriod, "ResourceExpire: the Period of {} is more than {} seconds",
            NameOf(config.ResourceExpireId), MaxPeriod.count());
  }
}

void ValidateMatchRewards(const LevelDef& level, const std::string& owner) {
  const Optional<IntegerInterval>& experience = level.MatchRewards->Experience;
  Require(IsValid(experience), "{}: MatchRewards have no valid Experience", owner);
  std::vector<int> points{experience->Min, experience->Max};
  const auto add = [&](const auto& rewards) {
    const Optional<int> usual[] = {rewards.KillRegularZombie, rewards.PutOneKelpo, rewards.KillAssistance};
    for (const Optional<int>& each : usual) points.push_back(each.value_or(0));
    for (const SpecificEnemyReward& reward : rewards.SpecificEnemyRewards) points.push_back(reward.Points);
  };
  add(*level.ActivityRewards);
  if (level.BotActivityRewards.has_value()) add(*level.BotActivityRewards);
  for (const int each : points) {
    Require(each >= -MaxPoints && each <= MaxPoints, "{}: a reward of {} is not from -{} to {}", owner, each,
            MaxPoints, MaxPoints);
  }
}

// Returns false if enemies of this kind have no health in some wave: hits can't kill them then.
bool HasHealth(const EnemySubType& kind, const EnemySettings& enemies) {
  const int lastWave = std::max(static_cast<int>(enemies.WaveMultipliers.size()), 1);
  for (int wave = 1; wave <= lastWave; ++wave) {
    if (!(kind.GetMaxHealth(enemies, wave) > 0)) return false;
  }
  return enemies.HealthModifierFormula->Calculate(0) > 0;
}

template <typename T>
bool HasRepeatedId(const List<T>& items) {
  std::set<int> ids;
  for (const T& item : items) ids.insert(item.Id);
  return ids.size() < items.size();
}

void ValidateEnemies(const EnemySettings& enemies, const std::string& owner, const BaseDataFacade& defs) {
  Require(!HasRepeatedId(enemies.EnemyTypes), "{}: two EnemyTypes have the same Id", owner);
  for (const EnemyType& type : enemies.EnemyTypes) {
    Require(!HasRepeatedId(type.SubTypes), "{}: two SubTypes of EnemyType {} have the same Id", owner,
            type.Id);
    for (const EnemySubType& kind : type.SubTypes) {
      RequireIn(defs.EnemyViewDefs, "EnemyViewDefs", kind.EnemyViewDefId, owner);
      RequireIn(defs.ChestDefs, "ChestDefs", kind.ChestDefId, owner);
      Require(HasHealth(kind, enemies), "{}: {} has no health, so nobody could kill it", owner, kind.Name);
    }
  }
}

bool HasZonesForAllCollectors(const LevelDef& level) {
  const auto& zones = level.CollectorSpawnZones;
  const auto isForAny = [](const CollectorSpawnZoneInfo& zone) { return zone.CollectorId < 0; };
  const auto needsZoneForAny = [&zones](const CollectorInfo& collector) {
    return collector.SpawnAfterFillCount <= 0 && collector.SpawnAfterSeconds <= 0 &&
           std::ranges::count(zones, collector.Id, &CollectorSpawnZoneInfo::CollectorId) == 0;
  };
  return std::ranges::count_if(level.Collectors, needsZoneForAny) <= std::ranges::count_if(zones, isForAny);
}

void ValidateCollectors(const LevelDef& level, const std::string& owner) {
  Require(HasZonesForAllCollectors(level), "{}: more Collectors than CollectorSpawnZones for them", owner);
  for (const CollectorInfo& collector : level.Collectors) {
    Require(collector.Capacity >= 1 && collector.TransferPackSize >= 1,
            "{}: Collector {} needs a Capacity and a TransferPackSize of at least 1", owner, collector.Id);
    Require(*std::ranges::find(level.Collectors, collector.Id, &CollectorInfo::Id) == collector,
            "{}: two different Collectors have the Id {}", owner, collector.Id);
  }
}

// Finds levels that need something undefined: a match there would fail. Also finds what spoils each of their
// matches: collectors that are missing or take no kelpos, and enemies that never come or can't be killed.
void ValidateLevels(const BaseDataFacade& defs) {
  for (const LevelDef& level : defs.LevelDefs) {
    const std::string owner = fmt::format("Level {}", level.Id);
    for (const auto& object : level.Objects) {
      if (object.Type == ObjectType::Obstacle)
        RequireIn(defs.ObstacleDefs, "ObstacleDefs", object.DefId, owner);
    }
    RequireIn(defs.DropDefs, "DropDefs", "Kelpos1", owner);
    ValidateMatchRewards(level, owner);
    ValidateEnemies(RequireIn(defs.EnemySettingsDefs, "EnemySettingsDefs", level.Id, owner), owner, defs);
    ValidateCollectors(level, owner);
  }
}

// Finds what the tutorial's script needs: without it, all new players would get stuck there.
void ValidateTutorial(const BaseDataFacade& defs) {
  const LevelDef* level = defs.LevelDefs.Find(TutorialLevel);
  Require(level != nullptr, "Level 7, the tutorial, is missing");
  const auto hasPlace = [level](const CollectorInfo& collector) {
    return std::ranges::any_of(level->CollectorSpawnZones, [&](const CollectorSpawnZoneInfo& zone) {
      return zone.CollectorId < 0 || zone.CollectorId == collector.Id;
    });
  };
  Require(!level->Collectors.empty() && hasPlace(level->Collectors[0]),
          "Level 7, the tutorial, has no collector with a CollectorSpawnZone");
  Require(defs.DropDefs.First("Kelpos1").Value >= 1,
          "Level 7, the tutorial: Kelpos1 has a Value below 1 in DropDefs");
  // The weapons and enemies that TutorialMatchScenario brings into the level.
  for (const char* drop : {"TutorialPistolDrop", "TutorialMinigunDrop"})
    RequireIn(defs.DropDefs, "DropDefs", drop, "Level 7, the tutorial");
  try {
    for (const auto& [type, subType] : {std::pair{1, 1}, {1, 2}, {2, 3}, {3, 1}, {3, 2}})
      defs.EnemySettingsDefs[TutorialLevel].GetEnemySubType(type, subType);
  } catch (const std::out_of_range& error) {
    throw std::invalid_argument(fmt::format("Level 7, the tutorial: {}", error.what()));
  }
}

void ValidateChest(const ChestDef& chest, const BaseDataFacade& defs) {
  const std::string owner = fmt::format("Chest {}", chest.Id);
  Map<int, std::int64_t> weights;  // by group
  for (const ChestItem& item : chest.Items) {
    const StuffDef& stuff = RequireIn(defs.StuffDefs, "StuffDefs", item.StuffId, owner);
    if (stuff.Is(StuffTypeCode::Loot)) RequireIn(defs.DropDefs, "DropDefs", stuff.EntityId, owner);
    if (stuff.Is(StuffTypeCode::Inventory))
      RequireIn(defs.InventoryItems, "the items", stuff.EntityId, owner);
    if (stuff.Is(StuffTypeCode::Resources)) {
      Require(RequireIn(defs.ResourceDefs, "ResourceDefs", stuff.SlotId, owner).Info.has_value(),
              "{}: {} has no Info in ResourceDefs", owner, stuff.SlotId);
    }
    Require(IsValid(item.AmountInterval), "{}: {} has no valid AmountInterval", owner, item.StuffId);
    Require(item.Weight >= 0, "{}: the Weight of {} is negative", owner, item.StuffId);
    weights[item.Group] += item.Weight;
  }
  for (const auto& [group, weight] : weights)
    Require(weight > 0, "{}: all items of group {} have the Weight 0", owner, group);
}

// Finds milestones and drops that refer to something undefined, chests that players would get but not see in
// the menu, and chests that can't be opened: an enemy with such a chest would never die.
void ValidateRewards(const BaseDataFacade& defs) {
  int last = 0;
  for (const ChestBattlePointDef& milestone : defs.ChestBattlePointDefs) {
    const std::string owner = fmt::format("Milestone {}", milestone.Id);
    // The menus expect this order.
    Require(milestone.BattlePoint >= std::exchange(last, milestone.BattlePoint),
            "{} has a lower BattlePoint than the one before it", owner);
    Require(!RequireIn(defs.ChestDefs, "ChestDefs", milestone.ChestId, owner).Items.empty(),
            "{}: chest {} has no Items", owner, milestone.ChestId);
    // Otherwise, the menu wouldn't list the chest.
    RequireIn(defs.ChestBattlePointDefs, "ChestBattlePointDefs", milestone.ChestId, owner);
    if (const ChestDef* listed = defs.ChestDefs.Find(milestone.Id))
      Require(listed->Info.has_value(), "Chest {} has a milestone but no Info", listed->Id);
  }
  for (const ChestDef& chest : defs.ChestDefs) ValidateChest(chest, defs);
  for (const DropDef& drop : defs.DropDefs) {
    const std::string owner = fmt::format("Drop {}", drop.Id);
    const StuffDef& stuff = RequireIn(defs.StuffDefs, "StuffDefs", drop.StuffDefId, owner);
    const auto& kinds = FormOf<ArenaResourceType>().enumerators;
    const bool isKind = std::ranges::count(kinds, stuff.SlotId, &Enumerator::number) > 0;
    Require(
        stuff.Is(StuffTypeCode::ArenaResource) && isKind,
        "{}: nobody can pick up stuff {}. In StuffDefs, it needs the TypeId 120 and a SlotId from 1 to {}",
        owner, stuff.Id, kinds.size());
  }
}

}  // namespace

void ValidateDefs(const BaseDataFacade& defs) {
  ValidateNumbers(defs.ToDto());
  for (const auto validate : {ValidateSettings, ValidateInitialInventory, ValidateItems, ValidateEquipment,
                              ValidateLooks, ValidateWeaponsAndTraps, ValidateSchedule,
                              ValidateResourceExpire, ValidateLevels, ValidateTutorial, ValidateRewards}) {
    validate(defs);
  }
}

void ValidateInitialInventory(const BaseDataFacade& defs) {
  const auto check = [&owned = defs.InitialInventoryDef->InventoryItemIds](const char* slot, int id) {
    Require(std::ranges::count(owned, id) > 0, "{} {} is not present in InventoryItemIds", slot, id);
  };
  const InitialSlots& slots = *defs.InitialInventoryDef->InitialSlots;
  const std::pair<const char*, int> items[] = {{"Skin", slots.Skin},
                                               {"Backpack", slots.Backpack},
                                               {"WeaponStandard", slots.WeaponStandard},
                                               {"WeaponUltimate", slots.WeaponUltimate}};
  for (const auto& [slot, id] : items) {
    if (id >= 1) check(slot, id);  // below 1 the slot is empty
  }
  for (const int perk : slots.Perks) check("Perk", perk);
}

}  // namespace kelpo
