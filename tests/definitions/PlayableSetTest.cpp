#include <gmock/gmock.h>

#include <algorithm>
#include <fstream>
#include <functional>
#include <iterator>
#include <set>

#include "definitions/DefValidators.h"
#include "definitions/DefinitionsProtoFormatter.h"
#include "definitions/fixtures/PlayableSet.h"
#include "foundation/Polygon.h"
#include "protocol/Json.h"

// The game requires certain definitions without having a fallback. After a change of content/definitions,
// these tests tell what is missing.

namespace kelpo {
namespace {

using testing::Contains;
using testing::SizeIs;

template <typename T, typename Predicate>
const T* FirstThat(const List<T>& list, Predicate predicate) {
  const auto found = std::find_if(list.begin(), list.end(), predicate);
  return found == list.end() ? nullptr : &*found;
}

template <typename Defs>
std::set<std::string> NamesOf(const Defs& defs) {
  std::set<std::string> names;
  for (const auto& def : defs) names.insert(def.Name);
  return names;
}

bool IsConvexAndClockwise(const Polygon& polygon) {
  const auto& points = polygon.Points;
  const std::size_t count = points.size();
  for (std::size_t i = 0; i < count; ++i) {
    const Vector2 side = points[(i + 1) % count] - points[i];
    const Vector2 next = points[(i + 2) % count] - points[(i + 1) % count];
    if (side.x * next.y - side.y * next.x >= 0) return false;
  }
  return count >= 3;
}

class PlayableSet : public testing::Test {
 protected:
  const BaseDataFacade& defs = UsePlayableSet();
};

TEST_F(PlayableSet, IsAcceptedByTheServer) { EXPECT_NO_THROW(ValidateDefs(defs)); }

TEST_F(PlayableSet, CanBeEncodedAndDecoded) {
  DefinitionsDto sent = kelpo::PlayableSet();
  const DefinitionsDto received =
      DefinitionsProtoFormatter::ReadDefinitions(DefinitionsProtoFormatter::Format(sent));
  for (auto& place : sent.CommonSettings->PlaceMultipliers) place.Multiplier = {};  // isn't sent
  for (const Form::Member& member : FormOf<DefinitionsDto>().members) {
    EXPECT_TRUE(Equal(*member.form, member.In(&sent), member.In(&received))) << member.name;
  }
}

TEST_F(PlayableSet, HasNoDanglingIds) {
  for (const auto& item : defs.InventoryItems) {
    SCOPED_TRACE(item.Name);
    const std::size_t levels = item.UpgradeDef().Levels.size();
    EXPECT_GE(levels, 1u);
    for (const auto& [attribute, modifier] : item.AttributeModifierDefs()) {
      EXPECT_THAT(modifier->LevelValues, SizeIs(levels)) << modifier->Name;
      EXPECT_TRUE(item.AttributeModifierIds.Find(attribute))
          << "listed under another attribute: " << modifier->Name;
    }
    EXPECT_TRUE(item.Info.has_value());
  }
  for (const auto& chest : defs.ChestDefs) {
    for (const auto& item : chest.Items) EXPECT_TRUE(defs.StuffDefs.Contains(item.StuffId)) << chest.Name;
  }
  for (const auto& stuff : defs.StuffDefs) {
    EXPECT_TRUE(!stuff.Is(StuffTypeCode::Loot) || defs.DropDefs.Contains(stuff.EntityId)) << stuff.Name;
    EXPECT_TRUE(!stuff.Is(StuffTypeCode::Inventory) || defs.InventoryItems.Contains(stuff.EntityId))
        << stuff.Name;
    EXPECT_TRUE(!stuff.Is(StuffTypeCode::Resources) || defs.ResourceDefs.Contains(stuff.SlotId))
        << stuff.Name;
  }
  for (const auto& milestone : defs.ChestBattlePointDefs) {
    EXPECT_TRUE(defs.ChestDefs.Contains(milestone.Id) && defs.ChestDefs.Contains(milestone.ChestId))
        << milestone.Name;
  }
  for (const auto& resource : defs.ResourceDefs) EXPECT_EQ(resource.Id, static_cast<int>(resource.Type));

  for (const auto& level : defs.LevelDefs) {
    SCOPED_TRACE(level.Id);
    for (const auto& object : level.Objects) {
      EXPECT_TRUE(object.Type != ObjectType::Decor || defs.DecorDefs.Contains(object.DefId)) << object.DefId;
    }
    std::set<std::string> kinds;
    for (const auto& type : defs.EnemySettingsDefs[level.Id].EnemyTypes) kinds.merge(NamesOf(type.SubTypes));
    for (const auto& reward : level.ActivityRewards->SpecificEnemyRewards) {
      EXPECT_THAT(kinds, Contains(reward.SubTypeName));
    }
  }
}

TEST_F(PlayableSet, EveryUpgradeChangesAShownAttribute) {
  const auto expectChanges = [](const auto& items) {
    for (const auto& item : items) {
      const auto modifiers = item.AttributeModifierDefs();
      for (std::size_t level = 1; level < item.UpgradeDef().Levels.size(); ++level) {
        EXPECT_TRUE(std::ranges::any_of(item.AttributesForArsenal,
                                        [&](AttributeType type) {
                                          const auto* modifier = modifiers.Find(type);
                                          return modifier != nullptr &&
                                                 (*modifier)->LevelValues.at(level) !=
                                                     (*modifier)->LevelValues.at(level - 1);
                                        }))
            << item.Name << ", level " << level;
      }
    }
  };
  expectChanges(defs.WeaponDefs);
  expectChanges(defs.BackPackDefs);
  expectChanges(defs.PerkDefs);

  // The damage of these two weapons comes from CommonSettings. The arsenal shows the attribute, which must be
  // equal to the maximum.
  const auto damage = [&](const char* name) {
    return defs.WeaponDefs.First(name).AttributeBaseValues.At(AttributeType::WeaponDamage);
  };
  EXPECT_EQ(damage("HeatRay"), defs.CommonSettings->LaserWeapon->MaxDamage);
  EXPECT_EQ(damage("FoamBlaster"), defs.CommonSettings->FoamBlaster->MaxDamage);
}

TEST_F(PlayableSet, LetsPlayersWinEveryItem) {
  std::set<int> items(defs.InitialInventoryDef->InventoryItemIds.begin(),
                      defs.InitialInventoryDef->InventoryItemIds.end());
  for (const auto& chest : defs.ChestDefs) {
    for (const auto& item : chest.Items) {
      const StuffDef& stuff = defs.StuffDefs[item.StuffId];
      if (stuff.Is(StuffTypeCode::Inventory)) items.insert(stuff.EntityId);
    }
  }
  for (const auto& item : defs.InventoryItems) {
    if (item.ItemType() == InventoryItemType::Skin) continue;  // players can't change their skin yet
    EXPECT_THAT(items, Contains(item.Id)) << item.Name;
  }
}

TEST_F(PlayableSet, HasCompleteTables) {
  EXPECT_EQ(defs.Attributes.size(), FormOf<AttributeType>().enumerators.size());
  EXPECT_EQ(defs.StatusEffectDefs.size(), FormOf<StatusEffectType>().enumerators.size());
  EXPECT_EQ(defs.PlayerDef->SlotNames.size(), FormOf<PlayerSkeletonSlot>().enumerators.size());
  for (const auto divisor : {AttributeType::PlayerKelpoSpeed, AttributeType::PlayerOthersPerkDuration,
                             AttributeType::PlayerArmor}) {
    EXPECT_GT(defs.Attributes[divisor].MinValue, 0) << NameOf(divisor);
  }
  std::vector<int> places;
  for (const auto& multiplier : defs.CommonSettings->PlaceMultipliers) places.push_back(multiplier.Place);
  EXPECT_THAT(places, testing::ElementsAre(1, 2, 3, 4));
  EXPECT_GE(defs.PlayerLevels.size(), 2u);

  std::set<ProjectileType> projectiles;
  for (const auto& weapon : defs.WeaponDefs) projectiles.insert(weapon.Projectile);
  EXPECT_THAT(projectiles, SizeIs(FormOf<ProjectileType>().enumerators.size()));

  for (const char* name : {"Bait", "Freeze", "Ink", "Magnet", "Wall"})
    EXPECT_THAT(NamesOf(defs.PerkDefs), Contains(name));
  for (const char* name : {"FirePuddle", "FrostPuddle"}) EXPECT_THAT(NamesOf(defs.TrapDefs), Contains(name));
  for (const char* name : {"Black", "Fat"}) EXPECT_THAT(NamesOf(defs.EnemyViewDefs), Contains(name));
  for (const int chest : {1, 2, 3}) EXPECT_TRUE(defs.ChestBattlePointDefs.Contains(chest)) << chest;
}

TEST_F(PlayableSet, HasTheDropsThatTheArenaCreates) {
  const std::vector<std::pair<const char*, ArenaResourceType>> drops{
      {"Kelpos1", ArenaResourceType::Kelpos},
      {"Health", ArenaResourceType::Health},
      {"Ammo", ArenaResourceType::Ammo},
      {"TutorialPistolDrop", ArenaResourceType::TutorialPistol},
      {"TutorialMinigunDrop", ArenaResourceType::TutorialMinigun},
  };
  for (const auto& [name, resource] : drops) {
    const StuffDef& stuff = defs.DropDefs.First(name).StuffDef();
    EXPECT_TRUE(stuff.Is(StuffTypeCode::ArenaResource)) << name;
    EXPECT_EQ(stuff.SlotId, static_cast<int>(resource)) << name;
  }
  EXPECT_EQ(defs.DropDefs.First("Kelpos1").Info->Icon, String("kelpo"));
}

TEST_F(PlayableSet, IconsHaveAFolderExceptForDrops) {
  const auto expectPath = [](const auto& table) {
    for (const auto& def : table) {
      EXPECT_TRUE(!def.Info.has_value() || def.Info->Icon.find('/') != std::string::npos) << def.Info->Icon;
    }
  };
  expectPath(defs.InventoryItems);
  expectPath(defs.ChestDefs);
  expectPath(defs.ResourceDefs);
  expectPath(defs.Attributes);
  for (const auto& drop : defs.DropDefs) EXPECT_EQ(drop.Info->Icon.find('/'), std::string::npos) << drop.Name;
}

TEST_F(PlayableSet, HasAnEnglishTextForEveryKey) {
  std::ifstream file("content/program/LocaleStrings.json");
  const std::string json(std::istreambuf_iterator<char>(file), {});
  const auto languages = FromJson<Map<String, Map<String, String>>>(json);
  const auto& english = languages.At("English");

  const auto expectTexts = [&](const auto& table) {
    for (const auto& def : table) {
      if (!def.Info.has_value()) continue;
      for (const String& key : {def.Info->Name, def.Info->Description}) {
        EXPECT_TRUE(key.IsAbsent() || english.Find(key)) << key;
      }
    }
  };
  expectTexts(defs.InventoryItems);
  expectTexts(defs.ChestDefs);
  expectTexts(defs.ResourceDefs);
  expectTexts(defs.Attributes);
  expectTexts(defs.DropDefs);
}

TEST_F(PlayableSet, ProposesUserNamesOfTheRightLength) {
  EXPECT_FALSE(defs.UserNameParts->FirstNames.empty() || defs.UserNameParts->LastNames.empty());
  for (const std::string& first : defs.UserNameParts->FirstNames) {
    for (const std::string& last : defs.UserNameParts->LastNames) {
      const std::string name = first + " " + last;
      EXPECT_TRUE(name.size() >= 4 && name.size() <= 12) << name;
    }
  }
}

TEST_F(PlayableSet, HasEquipmentForNewPlayers) {
  // The tutorial uses the first item of each kind if the server sends no equipment.
  const auto& slots = *defs.InitialInventoryDef->InitialSlots;
  const auto& all = kelpo::PlayableSet();
  const auto isUltimate = [](const WeaponDef& weapon) { return weapon.IsUltimate; };
  EXPECT_EQ(all.SkinDefs[0].Id, slots.Skin);
  EXPECT_EQ(all.BackPackDefs[0].Id, slots.Backpack);
  EXPECT_EQ(FirstThat(all.WeaponDefs, std::not_fn(isUltimate))->Id, slots.WeaponStandard);
  EXPECT_EQ(FirstThat(all.WeaponDefs, isUltimate)->Id, slots.WeaponUltimate);
  EXPECT_THAT(slots.Perks, testing::ElementsAre(all.PerkDefs[0].Id, all.PerkDefs[1].Id));

  for (const auto& weapon : defs.WeaponDefs) {
    const float* ammo = weapon.AttributeBaseValues.Find(AttributeType::WeaponMaxAmmo);
    EXPECT_EQ(weapon.IsUltimate, ammo != nullptr && *ammo > 0)
        << weapon.Name << ": only ultimate weapons need ammo";
  }
}

TEST_F(PlayableSet, PolygonsAreConvexAndClockwise) {
  for (const auto& def : defs.ObstacleDefs) EXPECT_TRUE(IsConvexAndClockwise(*def.Polygon)) << def.Name;
  for (const auto& def : defs.TrapDefs) EXPECT_TRUE(IsConvexAndClockwise(*def.Polygon)) << def.Name;
  for (const auto& def : defs.EnemyViewDefs) EXPECT_TRUE(IsConvexAndClockwise(*def.Polygon)) << def.Name;
}

}  // namespace
}  // namespace kelpo
