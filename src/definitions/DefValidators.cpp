#include "definitions/DefValidators.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <utility>

#include "definitions/BaseDataFacade.h"
#include "definitions/DefinitionsDto.h"

namespace kelpo {
namespace {

constexpr std::chrono::seconds MaxPeriod(1'000'000'000);
constexpr int MaxPoints = 100'000;  // for one event: the sum of a long match still fits into 32 bits

bool IsValid(const Optional<IntegerInterval>& interval) {
  return interval.has_value() && interval->Min <= interval->Max;
}

// Describes the first record that is missing within this one, such as "[2].Info is missing".
std::optional<std::string> FindMissing(const Form& form, const void* value) {
  constexpr std::string_view Optional[] = {"Flamethrower", "Animations", "BotActivityRewards"};  // not needed
  for (const Form::Member& member : form.members) {
    if (std::ranges::find(Optional, member.name) != std::end(Optional)) continue;
    if (const auto missing = FindMissing(*member.form, member.In(value)))
      return fmt::format(".{}{}", member.name, *missing);
  }
  if (form.holder == nullptr) return std::nullopt;
  const bool isOptional = form.kind == Form::Kind::Optional;
  const std::size_t count = form.holder->count(value);
  if (isOptional && count == 0) return " is missing";
  for (std::size_t i = 0; i < count; ++i) {
    if (const auto missing = FindMissing(*form.item, form.holder->at(value, i)))
      return isOptional ? missing : fmt::format("[{}]{}", i, *missing);
  }
  return std::nullopt;
}

std::optional<std::string> FindFault(const ChestItem& item, const BaseDataFacade& defs) {
  const auto errorOf = [](int id, const char* table) {
    return fmt::format("{} is not present in {}", id, table);
  };
  const StuffDef* stuff = defs.StuffDefs.Find(item.StuffId);
  if (stuff == nullptr) return errorOf(item.StuffId, "StuffDefs");
  if (stuff->Is(StuffTypeCode::Loot) && !defs.DropDefs.Contains(stuff->EntityId))
    return errorOf(stuff->EntityId, "DropDefs");
  if (stuff->Is(StuffTypeCode::Inventory) && !defs.InventoryItems.Contains(stuff->EntityId))
    return errorOf(stuff->EntityId, "the items");
  if (stuff->Is(StuffTypeCode::Resources) && !defs.ResourceDefs.Contains(stuff->SlotId))
    return errorOf(stuff->SlotId, "ResourceDefs");
  if (stuff->Is(StuffTypeCode::Resources) && !defs.ResourceDefs[stuff->SlotId].Info.has_value())
    return fmt::format("{} has no Info in ResourceDefs", stuff->SlotId);
  if (!IsValid(item.AmountInterval)) return fmt::format("{} has no valid AmountInterval", item.StuffId);
  return std::nullopt;
}

std::optional<std::string> FindFault(const ChestDef& chest, const BaseDataFacade& defs) {
  Map<int, std::int64_t> weights;  // by group
  for (const ChestItem& item : chest.Items) {
    if (auto error = FindFault(item, defs)) return error;
    if (item.Weight < 0) return fmt::format("the Weight of {} is negative", item.StuffId);
    weights[item.Group] += item.Weight;
  }
  for (const auto& [group, weight] : weights) {
    if (weight == 0) return fmt::format("all items of group {} have the Weight 0", group);
  }
  return std::nullopt;
}

// Finds records and names that are missing: no match could start, or errors would follow each other in it.
std::optional<std::string> ValidateSettings(const BaseDataFacade& defs) {
  constexpr std::string_view Complete[] = {
      "PlayerDef",           "CommonSettings", "EnemySettingsDefs", "EnemyViewDefs",       "ObstacleDefs",
      "LevelDefs",           "TrapDefs",       "DropDefs",          "InitialInventoryDef", "UserNameParts",
      "ScheduleLocationDefs"};
  for (const Form::Member& member : FormOf<DefinitionsDto>().members) {
    if (std::ranges::find(Complete, member.name) == std::end(Complete)) continue;
    if (const auto missing = FindMissing(*member.form, member.In(&defs.ToDto())))
      return std::string(member.name) + *missing;
  }
  if (defs.UserNameParts->FirstNames.empty() || defs.UserNameParts->LastNames.empty())
    return "UserNameParts need FirstNames and LastNames, as bots have names, too";
  if (defs.CommonSettings->FoamBlaster->MinRadius <= 0)
    return "CommonSettings.FoamBlaster: without a MinRadius above 0, foam can't fly";
  if (defs.CommonSettings->Boomerang->Length == 0)
    return "CommonSettings.Boomerang: with a Length of 0, boomerangs can't fly";
  constexpr int MaxMultiplier = 1000;
  for (const auto& [place, multiplier] : defs.CommonSettings->PlaceMultipliers) {
    if (!(multiplier >= 0 && multiplier <= MaxMultiplier)) {
      return fmt::format("CommonSettings.PlaceMultipliers: the one of place {} is {}, not from 0 to {}",
                         place, multiplier.Value, MaxMultiplier);
    }
  }
  return std::nullopt;
}

// Finds items whose upgrades or attribute modifiers aren't defined, or that nobody could use. Also finds
// kinds of items that bots need and that don't exist.
std::optional<std::string> ValidateItems(const BaseDataFacade& defs) {
  std::set<InventoryItemType> types;
  for (const BaseInventoryItemDef& item : defs.InventoryItems) {
    types.insert(item.ItemType());
    const auto errorOf = [&item](int id, const char* table) {
      return fmt::format("Item {}: {} is not present in {}", item.Id, id, table);
    };
    if (!defs.ItemUpgradeDefs.Contains(item.UpgradeDefId))
      return errorOf(item.UpgradeDefId, "ItemUpgradeDefs");
    std::set<AttributeType> modified;
    for (const auto& [attribute, id] : item.AttributeModifierIds) {
      if (!defs.AttributeModifiers.Contains(id)) return errorOf(id, "AttributeModifiers");
      const AttributeModifierDef& modifier = defs.AttributeModifiers[id];
      if (modifier.LevelValues.empty()) return fmt::format("AttributeModifier {} has no LevelValues", id);
      if (!modified.insert(modifier.AttributeType).second) {
        return fmt::format("Item {}: two AttributeModifiers change {}", item.Id,
                           NameOf(modifier.AttributeType));
      }
      if (modifier.AttributeType != attribute) {
        return fmt::format("Item {}: AttributeModifier {} changes {}, not {}", item.Id, id,
                           NameOf(modifier.AttributeType), NameOf(attribute));
      }
    }
    const bool isShown = !item.IsHiddenInArsenal && item.ItemType() != InventoryItemType::Skin;
    if (isShown && !item.Info.has_value()) return fmt::format("Item {} has no Info", item.Id);
  }
  for (const auto type : {InventoryItemType::BackPack, InventoryItemType::StandardWeapon,
                          InventoryItemType::UltimateWeapon, InventoryItemType::Skin}) {
    if (!types.contains(type)) return fmt::format("There is no {}: bots need one", NameOf(type));
  }
  return std::nullopt;
}

// Finds items that a new player wears but that don't exist, don't fit their slot or are worn twice: new
// players couldn't play, or would be invisible.
std::optional<std::string> ValidateEquipment(const BaseDataFacade& defs) {
  using enum InventoryItemType;
  const InitialSlots& slots = *defs.InitialInventoryDef->InitialSlots;
  std::vector<std::pair<int, InventoryItemType>> worn{{slots.Skin, Skin},
                                                      {slots.Backpack, BackPack},
                                                      {slots.WeaponStandard, StandardWeapon},
                                                      {slots.WeaponUltimate, UltimateWeapon}};
  for (const int perk : slots.Perks) {
    worn.emplace_back(perk, Perk);
    if (std::ranges::count(slots.Perks, perk) > 1)
      return fmt::format("InitialSlots: {} is twice in Perks", perk);
  }
  for (const auto& [id, type] : worn) {
    if (id < 1 && type != Skin && type != Perk) continue;  // an empty slot
    const BaseInventoryItemDef* item = defs.InventoryItems.Find(id);
    if (item == nullptr || item->ItemType() != type)
      return fmt::format("InitialSlots: {} is not a {}", id, NameOf(type));
  }
  return std::nullopt;
}

// Finds what would make players invisible: weapons and backpacks without a picture, and slots without a name.
std::optional<std::string> ValidateLooks(const BaseDataFacade& defs) {
  const auto errorOf = [](int id) { return fmt::format("Item {} has no SkeletonDescription", id); };
  for (const WeaponDef& weapon : defs.WeaponDefs) {
    if (!weapon.SkeletonDescription.has_value()) return errorOf(weapon.Id);
  }
  for (const BackPackDef& bag : defs.BackPackDefs) {
    if (!bag.SkeletonDescription.has_value()) return errorOf(bag.Id);
  }
  for (const Enumerator& slot : FormOf<PlayerSkeletonSlot>().enumerators) {
    if (defs.PlayerDef->SlotNames.Find(PlayerSkeletonSlot(slot.number)) == nullptr)
      return fmt::format("PlayerDef.SlotNames lack {}", slot.name);
  }
  return std::nullopt;
}

// Finds weapons and traps that a match can't create, as a part is missing.
std::optional<std::string> ValidateWeaponsAndTraps(const BaseDataFacade& defs) {
  for (const WeaponDef& weapon : defs.WeaponDefs) {
    using enum ProjectileType;
    constexpr ProjectileType WithoutBullet[] = {DamageInSector, Hammer, Laser, Pierce, Flamethrower};
    if (std::ranges::count(WithoutBullet, weapon.Projectile) > 0) continue;
    if (!weapon.Bullet.has_value()) return fmt::format("Item {}: its Projectile needs a Bullet", weapon.Id);
    constexpr float MinRadius = 0.01f;  // physics needs an area; the settings have the radius of foam
    if (weapon.Projectile != FoamBlasterBullet && !(weapon.Bullet->Radius >= MinRadius))
      return fmt::format("Item {}: its Bullet needs a Radius of at least {}", weapon.Id, MinRadius);
  }
  for (const auto& [trap, isNeeded] : {std::pair{"FirePuddle", defs.EnemyViewDefs.Find("Black") != nullptr},
                                       {"FrostPuddle", defs.PerkDefs.Find("Freeze") != nullptr}}) {
    if (isNeeded && defs.TrapDefs.Find(trap) == nullptr)
      return fmt::format("{} is not present in TrapDefs", trap);
  }
  return std::nullopt;
}

// Finds faults in the schedule of levels, which the server follows, and levels in it whose matches would
// never end or be over before their players come. Clients don't read the schedule's times.
std::optional<std::string> ValidateSchedule(const BaseDataFacade& defs) {
  const auto& schedule = defs.ScheduleLocationDefs;
  constexpr std::chrono::seconds MinPeriod(1);
  if (schedule->ExpirationPeriod < MinPeriod || schedule->ExpirationPeriod > MaxPeriod) {
    return fmt::format("ScheduleLocationDefs: ExpirationPeriod is not from {} to {} seconds",
                       MinPeriod.count(), MaxPeriod.count());
  }
  for (const int id : schedule->LocationIds) {
    if (!defs.LevelDefs.Contains(id))
      return fmt::format("ScheduleLocationDefs: {} is not present in LevelDefs", id);
    // Times in a match have 32 bits, for milliseconds.
    constexpr int LongestMatch = 2'000'000, LongestWait = 30;
    const int duration = defs.LevelDefs[id].DurationInSeconds;
    if (duration > LongestMatch)
      return fmt::format("Level {}: DurationInSeconds is {}, more than {}", id, duration, LongestMatch);
    if (defs.CommonSettings->MatchmakingDelay > std::max(duration, LongestWait))
      return fmt::format("Level {}: its matches end before the MatchmakingDelay in CommonSettings", id);
  }
  return std::nullopt;
}

// Finds resources that expire after so long a time that players' profiles couldn't be read any more.
std::optional<std::string> ValidateResourceExpire(const BaseDataFacade& defs) {
  if (!defs.ResourceExpire.has_value()) return std::nullopt;
  for (const ResourceExpireConfig& config : defs.ResourceExpire->Expires) {
    if (config.Period <= MaxPeriod) continue;
    return fmt::format("ResourceExpire: the Period of {} is more than {} seconds",
                       NameOf(config.ResourceExpireId), MaxPeriod.count());
  }
  return std::nullopt;
}

std::optional<std::string> FindWrongReward(const LevelDef& level) {
  const Optional<IntegerInterval>& experience = level.MatchRewards->Experience;
  if (!IsValid(experience)) return "MatchRewards have no valid Experience";
  std::vector<int> points{experience->Min, experience->Max};
  const auto add = [&](const auto& rewards) {
    const Optional<int> usual[] = {rewards.KillRegularZombie, rewards.PutOneKelpo, rewards.KillAssistance};
    for (const Optional<int>& each : usual) points.push_back(each.value_or(0));
    for (const SpecificEnemyReward& reward : rewards.SpecificEnemyRewards) points.push_back(reward.Points);
  };
  add(*level.ActivityRewards);
  if (level.BotActivityRewards.has_value()) add(*level.BotActivityRewards);
  for (const int each : points) {
    if (each < -MaxPoints || each > MaxPoints)
      return fmt::format("a reward of {} is not from -{} to {}", each, MaxPoints, MaxPoints);
  }
  return std::nullopt;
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

// Finds levels that need something undefined: a match there would fail. Also finds what spoils each of their
// matches: collectors that are missing or take no kelpos, and enemies that never come or can't be killed.
std::optional<std::string> ValidateLevels(const BaseDataFacade& defs) {
  for (const LevelDef& level : defs.LevelDefs) {
    const auto errorOf = [&level](auto id, const char* table) {
      return fmt::format("Level {}: {} is not present in {}", level.Id, id, table);
    };
    for (const auto& object : level.Objects) {
      if (object.Type == ObjectType::Obstacle && !defs.ObstacleDefs.Contains(object.DefId))
        return errorOf(object.DefId, "ObstacleDefs");
    }
    if (defs.DropDefs.Find("Kelpos1") == nullptr) return errorOf("Kelpos1", "DropDefs");
    if (const auto error = FindWrongReward(level)) return fmt::format("Level {}: {}", level.Id, *error);
    const EnemySettings* enemies = defs.EnemySettingsDefs.Find(level.Id);
    if (enemies == nullptr) return errorOf(level.Id, "EnemySettingsDefs");
    if (HasRepeatedId(enemies->EnemyTypes))
      return fmt::format("Level {}: two EnemyTypes have the same Id", level.Id);
    for (const EnemyType& type : enemies->EnemyTypes) {
      if (HasRepeatedId(type.SubTypes))
        return fmt::format("Level {}: two SubTypes of EnemyType {} have the same Id", level.Id, type.Id);
      for (const EnemySubType& kind : type.SubTypes) {
        if (!defs.EnemyViewDefs.Contains(kind.EnemyViewDefId))
          return errorOf(kind.EnemyViewDefId, "EnemyViewDefs");
        if (!defs.ChestDefs.Contains(kind.ChestDefId)) return errorOf(kind.ChestDefId, "ChestDefs");
        if (!HasHealth(kind, *enemies))
          return fmt::format("Level {}: {} has no health, so nobody could kill it", level.Id, kind.Name);
      }
    }
    if (!HasZonesForAllCollectors(level))
      return fmt::format("Level {}: more Collectors than CollectorSpawnZones for them", level.Id);
    for (const CollectorInfo& collector : level.Collectors) {
      if (collector.Capacity < 1 || collector.TransferPackSize < 1) {
        return fmt::format("Level {}: Collector {} needs a Capacity and a TransferPackSize of at least 1",
                           level.Id, collector.Id);
      }
      if (*std::ranges::find(level.Collectors, collector.Id, &CollectorInfo::Id) != collector)
        return fmt::format("Level {}: two different Collectors have the Id {}", level.Id, collector.Id);
    }
  }
  return std::nullopt;
}

// Finds what the tutorial's script needs: without it, all new players would get stuck there.
std::optional<std::string> ValidateTutorial(const BaseDataFacade& defs) {
  const LevelDef* level = defs.LevelDefs.Find(TutorialLevel);
  if (level == nullptr) return "Level 7, the tutorial, is missing";
  const auto hasPlace = [level](const CollectorInfo& collector) {
    return std::ranges::any_of(level->CollectorSpawnZones, [&](const CollectorSpawnZoneInfo& zone) {
      return zone.CollectorId < 0 || zone.CollectorId == collector.Id;
    });
  };
  if (level->Collectors.empty() || !hasPlace(level->Collectors[0]))
    return "Level 7, the tutorial, has no collector with a CollectorSpawnZone";
  if (defs.DropDefs.First("Kelpos1").Value < 1)
    return "Level 7, the tutorial: Kelpos1 has a Value below 1 in DropDefs";
  // The weapons and enemies that TutorialMatchScenario brings into the level.
  for (const char* drop : {"TutorialPistolDrop", "TutorialMinigunDrop"}) {
    if (defs.DropDefs.Find(drop) == nullptr)
      return fmt::format("Level 7, the tutorial: {} is not present in DropDefs", drop);
  }
  try {
    for (const auto& [type, subType] : {std::pair{1, 1}, {1, 2}, {2, 3}, {3, 1}, {3, 2}})
      defs.EnemySettingsDefs[TutorialLevel].GetEnemySubType(type, subType);
  } catch (const std::out_of_range& error) {
    return fmt::format("Level 7, the tutorial: {}", error.what());
  }
  return std::nullopt;
}

// Finds milestones and drops that refer to something undefined, chests that players would get but not see in
// the menu, and chests that can't be opened: an enemy with such a chest would never die.
std::optional<std::string> ValidateRewards(const BaseDataFacade& defs) {
  const auto errorOf = [](const char* kind, int owner, int id, const char* table) {
    return fmt::format("{} {}: {} is not present in {}", kind, owner, id, table);
  };
  int last = 0;
  for (const ChestBattlePointDef& milestone : defs.ChestBattlePointDefs) {
    if (milestone.BattlePoint < std::exchange(last, milestone.BattlePoint))  // the menus expect this order
      return fmt::format("Milestone {} has a lower BattlePoint than the one before it", milestone.Id);
    if (!defs.ChestDefs.Contains(milestone.ChestId))
      return errorOf("Milestone", milestone.Id, milestone.ChestId, "ChestDefs");
    if (defs.ChestDefs[milestone.ChestId].Items.empty())
      return fmt::format("Milestone {}: chest {} has no Items", milestone.Id, milestone.ChestId);
    if (!defs.ChestBattlePointDefs.Contains(milestone.ChestId))  // or the menu wouldn't list the chest
      return errorOf("Milestone", milestone.Id, milestone.ChestId, "ChestBattlePointDefs");
    const ChestDef* listed = defs.ChestDefs.Find(milestone.Id);
    if (listed != nullptr && !listed->Info.has_value())
      return fmt::format("Chest {} has a milestone but no Info", listed->Id);
  }
  for (const ChestDef& chest : defs.ChestDefs) {
    if (auto error = FindFault(chest, defs)) return fmt::format("Chest {}: {}", chest.Id, *error);
  }
  for (const DropDef& drop : defs.DropDefs) {
    if (!defs.StuffDefs.Contains(drop.StuffDefId))
      return errorOf("Drop", drop.Id, drop.StuffDefId, "StuffDefs");
    if (!defs.StuffDefs[drop.StuffDefId].Is(StuffTypeCode::ArenaResource))
      return fmt::format("Drop {}: only stuff with the TypeId 120 can be picked up in the arena", drop.Id);
  }
  return std::nullopt;
}

}  // namespace

std::optional<std::string> ValidateDefs(const BaseDataFacade& defs) {
  if (auto error = ValidateNumbers(defs.ToDto())) return error;
  for (const auto validate : {ValidateSettings, ValidateInitialInventory, ValidateItems, ValidateEquipment,
                              ValidateLooks, ValidateWeaponsAndTraps, ValidateSchedule,
                              ValidateResourceExpire, ValidateLevels, ValidateTutorial, ValidateRewards}) {
    if (auto error = validate(defs)) return error;
  }
  return std::nullopt;
}

std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs) {
  const auto& inventory = defs.InitialInventoryDef;
  const auto isMissing = [&owned = inventory->InventoryItemIds](int id) {
    return std::find(owned.begin(), owned.end(), id) == owned.end();
  };
  const auto errorOf = [](const char* slot, int id) {
    return fmt::format("{} {} is not present in InventoryItemIds", slot, id);
  };

  const InitialSlots& slots = *inventory->InitialSlots;
  const std::pair<const char*, int> items[] = {{"Skin", slots.Skin},
                                               {"Backpack", slots.Backpack},
                                               {"WeaponStandard", slots.WeaponStandard},
                                               {"WeaponUltimate", slots.WeaponUltimate}};
  for (const auto& [slot, id] : items) {
    if (id >= 1 && isMissing(id)) return errorOf(slot, id);  // below 1 the slot is empty
  }
  for (const int perk : slots.Perks) {
    if (isMissing(perk)) return errorOf("Perk", perk);
  }
  return std::nullopt;
}

}  // namespace kelpo
