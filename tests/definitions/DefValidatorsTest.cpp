#include <gtest/gtest.h>

#include <cmath>
#include <functional>
#include <optional>
#include <stdexcept>

#include "definitions/DefValidators.h"
#include "definitions/fixtures/PlayableSet.h"

namespace kelpo {
namespace {

// Returns the text of the fault that `validate` finds in the current definitions, if any.
std::optional<std::string> FaultFoundBy(void (*validate)(const BaseDataFacade&)) {
  try {
    validate(BaseDataFacade::Instance());
  } catch (const std::invalid_argument& fault) {
    return fault.what();
  }
  return std::nullopt;
}

std::optional<std::string> ValidateWith(const std::function<void(DefinitionsDto&)>& change) {
  DefinitionsDto definitions = PlayableSet();
  change(definitions);
  BaseDataFacade::InitFromDto(std::move(definitions));
  return FaultFoundBy(ValidateDefs);
}

std::optional<std::string> Validate(const InitialSlots& slots) {
  ValidateWith([&](auto& it) { it.InitialInventoryDef = InitialInventoryDef{{1, 2, 3}, slots}; });
  return FaultFoundBy(ValidateInitialInventory);
}

TEST(DefValidators, RequireAllSettings) {
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->ExplosionEffect = std::nullopt; }),
            "CommonSettings.ExplosionEffect is missing");
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->Flamethrower = std::nullopt; }), std::nullopt)
      << "nothing uses it";
  EXPECT_EQ(ValidateWith([](auto& it) { it.PlayerDef = std::nullopt; }), "PlayerDef is missing");
  EXPECT_EQ(ValidateWith([](auto& it) { it.PlayerDef->SlotNames.pop_back(); }),
            "PlayerDef.SlotNames lack Spare3");
  EXPECT_EQ(ValidateWith([](auto& it) {
              it.EnemySettingsDefs[1].EnemyTypes[0].SubTypes[1].StatsMultipliers = std::nullopt;
            }),
            "EnemySettingsDefs[1].EnemyTypes[0].SubTypes[1].StatsMultipliers is missing");
  EXPECT_EQ(ValidateWith([](auto& it) { it.UserNameParts->LastNames.clear(); }),
            "UserNameParts need FirstNames and LastNames, as bots have names, too");
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->FoamBlaster->MinRadius = 0; }),
            "CommonSettings.FoamBlaster: without a MinRadius above 0, foam can't fly");
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->Boomerang->Length = 0; }),
            "CommonSettings.Boomerang: with a Length of 0, boomerangs can't fly");
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->PlaceMultipliers[0].Multiplier = {-1}; }),
            "CommonSettings.PlaceMultipliers: the one of place 1 is -1, not from 0 to 1000");
}

TEST(DefValidators, RequireInitialEquipmentToBeOwned) {
  EXPECT_EQ(Validate({0, 1, -1, 2, {3}}), std::nullopt);
  EXPECT_EQ(ValidateWith([](auto& it) { it.InitialInventoryDef->InitialSlots = std::nullopt; }),
            "InitialInventoryDef.InitialSlots is missing");
  EXPECT_EQ(Validate({0, 7, 1, 1, {9}}), "Backpack 7 is not present in InventoryItemIds");
  EXPECT_EQ(Validate({1, 1, 1, 1, {3, 0}}), "Perk 0 is not present in InventoryItemIds");
}

TEST(DefValidators, RequireEquipmentThatNewPlayersCanWear) {
  const auto validate = [](const std::function<void(InitialSlots&)>& change) {
    return ValidateWith([&](auto& it) { change(*it.InitialInventoryDef->InitialSlots); });
  };
  EXPECT_EQ(validate([](auto& it) { it.Backpack = -1; }), std::nullopt) << "an empty slot";
  EXPECT_EQ(validate([](auto& it) { it.Skin = 0; }), "InitialSlots: 0 is not a Skin");
  EXPECT_EQ(validate([](auto& it) { std::swap(it.WeaponStandard, it.WeaponUltimate); }),
            "InitialSlots: 2005 is not a StandardWeapon");
  EXPECT_EQ(validate([](auto& it) { it.Perks = {4001, 4001}; }), "InitialSlots: 4001 is twice in Perks");
  EXPECT_EQ(ValidateWith([](auto& it) { it.SkinDefs.erase(it.SkinDefs.begin()); }),
            "InitialSlots: 3001 is not a Skin");
}

TEST(DefValidators, ReportWhatAWeaponOrTrapLacks) {
  EXPECT_EQ(ValidateWith([](auto& it) { it.WeaponDefs[0].Bullet = std::nullopt; }),
            "Item 2008: its Projectile needs a Bullet");
  EXPECT_EQ(ValidateWith([](auto& it) { it.WeaponDefs[0].Bullet->Radius = 0; }),
            "Item 2008: its Bullet needs a Radius of at least 0.01");
  EXPECT_EQ(ValidateWith([](auto& it) { it.TrapDefs.clear(); }), "FirePuddle is not present in TrapDefs");
}

TEST(DefValidators, ReportWhatAnItemLacks) {
  EXPECT_EQ(ValidateWith([](auto& it) { it.SkinDefs[0].UpgradeDefId = 999; }),
            "Item 3001: 999 is not present in ItemUpgradeDefs");
  EXPECT_EQ(ValidateWith([](auto& it) {
              it.BackPackDefs[0].AttributeModifierIds[AttributeType::PlayerKelpoCapacity] = 999;
            }),
            "Item 1001: 999 is not present in AttributeModifiers");
  EXPECT_EQ(
      ValidateWith([](auto& it) { it.AtributeModifiers[1].AttributeType = AttributeType::WeaponDamage; }),
      "Item 2005: two AttributeModifiers change WeaponDamage");
  EXPECT_EQ(ValidateWith(
                [](auto& it) { it.PerkDefs[0].AttributeModifierIds = {{AttributeType::PerkDuration, 12}}; }),
            "Item 4001: AttributeModifier 12 changes PerkCooldown, not PerkDuration");
  EXPECT_EQ(ValidateWith([](auto& it) { it.AtributeModifiers[0].LevelValues.clear(); }),
            "AttributeModifier 1 has no LevelValues");
  EXPECT_EQ(ValidateWith([](auto& it) { it.PerkDefs[0].Info = std::nullopt; }), "Item 4001 has no Info");
  EXPECT_EQ(ValidateWith([](auto& it) { it.BackPackDefs[0].SkeletonDescription = std::nullopt; }),
            "Item 1001 has no SkeletonDescription");
  EXPECT_EQ(ValidateWith([](auto& it) {
              for (WeaponDef& weapon : it.WeaponDefs) weapon.IsUltimate = false;
            }),
            "There is no UltimateWeapon: bots need one");
}

TEST(DefValidators, ReportWhatALevelLacks) {
  EXPECT_EQ(
      ValidateWith([](auto& it) { it.LevelDefs[0].Objects.push_back({ObjectType::Obstacle, "", 999}); }),
      "Level 1: 999 is not present in ObstacleDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.EnemySettingsDefs.clear(); }),
            "Level 1: 1 is not present in EnemySettingsDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.DropDefs.clear(); }),
            "Level 1: Kelpos1 is not present in DropDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].CollectorSpawnZones.clear(); }),
            "Level 1: more Collectors than CollectorSpawnZones for them");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].Collectors[0].TransferPackSize = 0; }),
            "Level 1: Collector 1 needs a Capacity and a TransferPackSize of at least 1");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].Collectors[2].Id = 1; }),
            "Level 1: two different Collectors have the Id 1");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].ActivityRewards->PutOneKelpo = 1'000'000'000; }),
            "Level 1: a reward of 1000000000 is not from -100000 to 100000");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].MatchRewards->Experience = IntegerInterval{9, 1}; }),
            "Level 1: MatchRewards have no valid Experience");
  EXPECT_EQ(ValidateWith([](auto& it) { it.EnemySettingsDefs[0].EnemyTypes[1].Id = 1; }),
            "Level 1: two EnemyTypes have the same Id");
  EXPECT_EQ(ValidateWith([](auto& it) { it.EnemySettingsDefs[0].EnemyTypes[1].SubTypes[0].Id = 3; }),
            "Level 1: two SubTypes of EnemyType 2 have the same Id");
}

TEST(DefValidators, RequireEnemiesThatCanBeKilled) {
  const std::function<void(EnemySettings&)> faults[] = {
      [](auto& it) { it.EnemyTypes[0].SubTypes[0].StatsMultipliers->MaxHealthMultiplier = 0; },
      [](auto& it) { it.WaveMultipliers[2] = 0; },
      [](auto& it) { it.HealthModifierFormula->C = 0; },  // for players without upgrades
  };
  for (const auto& fault : faults) {
    EXPECT_EQ(ValidateWith([&](auto& it) { fault(it.EnemySettingsDefs[0]); }),
              "Level 1: Walker has no health, so nobody could kill it");
  }
}

TEST(DefValidators, ReportWhatTheTutorialLacks) {
  const auto in = [](auto& list) -> auto& {
    return *std::ranges::find(list, 7, [](auto& it) { return it.Id; });
  };
  EXPECT_EQ(ValidateWith([&](auto& it) {
              in(it.LevelDefs).Id = 8;
              in(it.EnemySettingsDefs).Id = 8;
            }),
            "Level 7, the tutorial, is missing");
  EXPECT_EQ(ValidateWith([&](auto& it) { in(it.LevelDefs).Collectors.clear(); }),
            "Level 7, the tutorial, has no collector with a CollectorSpawnZone");
  EXPECT_EQ(ValidateWith([](auto& it) { it.DropDefs[0].Value = 0.5f; }),
            "Level 7, the tutorial: Kelpos1 has a Value below 1 in DropDefs");
  EXPECT_EQ(
      ValidateWith([](auto& it) { std::erase_if(it.DropDefs, [](auto& drop) { return drop.Id == 4; }); }),
      "Level 7, the tutorial: TutorialPistolDrop is not present in DropDefs");
  EXPECT_EQ(ValidateWith([&](auto& it) { in(it.EnemySettingsDefs).EnemyTypes[1].SubTypes.clear(); }),
            "Level 7, the tutorial: There is no EnemySubType with the id 3.");
}

TEST(DefValidators, ReportWhatARewardLacks) {
  const auto addMilestone = [](int id, int chest) {
    return [=](auto& it) { it.ChestBattlePointDefs.push_back({{id}, 2000, 1, chest}); };
  };
  EXPECT_EQ(ValidateWith(addMilestone(4, 1)), std::nullopt) << "the track may give a chest twice";
  EXPECT_EQ(ValidateWith(addMilestone(4, 999)), "Milestone 4: 999 is not present in ChestDefs");
  EXPECT_EQ(ValidateWith(addMilestone(4, 101)), "Milestone 4: 101 is not present in ChestBattlePointDefs");
  EXPECT_EQ(ValidateWith(addMilestone(101, 1)), "Chest 101 has a milestone but no Info");
  EXPECT_EQ(ValidateWith([](auto& it) { it.ChestBattlePointDefs[2].BattlePoint = 100; }),
            "Milestone 3 has a lower BattlePoint than the one before it");
  EXPECT_EQ(ValidateWith([](auto& it) { it.ChestDefs[0].Items.clear(); }),
            "Milestone 1: chest 1 has no Items");
  EXPECT_EQ(ValidateWith([](auto& it) { it.ChestDefs[0].Items[0].StuffId = 999; }),
            "Chest 1: 999 is not present in StuffDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.ChestDefs[0].Items[0].AmountInterval = IntegerInterval{2, 1}; }),
            "Chest 1: 1 has no valid AmountInterval");
  EXPECT_EQ(ValidateWith([](auto& it) {
              for (ChestItem& item : it.ChestDefs[0].Items) item.Weight = 0;
            }),
            "Chest 1: all items of group 1 have the Weight 0");
  EXPECT_EQ(ValidateWith([](auto& it) { it.ResourceDefs[0].Info = std::nullopt; }),
            "Chest 1: 1 has no Info in ResourceDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.DropDefs[0].StuffDefId = 999; }),
            "Drop 1: 999 is not present in StuffDefs");
  EXPECT_EQ(
      ValidateWith([](auto& it) { it.DropDefs[0].StuffDefId = 1; }),
      "Drop 1: nobody can pick up stuff 1. In StuffDefs, it needs the TypeId 120 and a SlotId from 1 to 5");
  EXPECT_EQ(ValidateWith([](auto& it) { it.StuffDefs[5].SlotId = 6; }),
            "Drop 1: nobody can pick up stuff 1201. In StuffDefs, it needs the TypeId 120 and a SlotId from "
            "1 to 5");
  EXPECT_EQ(ValidateWith([](auto& it) { it.DropDefs[0].Info = std::nullopt; }),
            "DropDefs[0].Info is missing");
}

TEST(DefValidators, RequireAScheduleThatAServerCanFollow) {
  const auto setPeriod = [](TimeSpan period) {
    return [period](auto& it) { it.ScheduleLocationDefs->ExpirationPeriod = period; };
  };
  for (const TimeSpan period : {TimeSpan::zero(), TimeSpan::max()}) {
    EXPECT_EQ(ValidateWith(setPeriod(period)),
              "ScheduleLocationDefs: ExpirationPeriod is not from 1 to 1000000000 seconds");
    EXPECT_NO_THROW(ValidateNumbers(BaseDataFacade::Instance().ToDto())) << "clients don't read it";
  }
  EXPECT_EQ(ValidateWith([](auto& it) { it.ScheduleLocationDefs->LocationIds.push_back(999); }),
            "ScheduleLocationDefs: 999 is not present in LevelDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].DurationInSeconds = 1'000'000'000; }),
            "Level 1: DurationInSeconds is 1000000000, more than 2000000");
  EXPECT_EQ(ValidateWith([](auto& it) { it.CommonSettings->MatchmakingDelay = 200; }),
            "Level 1: its matches end before the MatchmakingDelay in CommonSettings");
}

// The next time in a profile would be after the year 9999, and nobody could read the profile any more.
TEST(DefValidators, RejectResourcesThatHardlyEverExpire) {
  for (const TimeSpan period : {TimeSpan(24h * 3'000'000), TimeSpan::max()}) {
    EXPECT_EQ(ValidateWith([&](auto& it) { it.ResourceExpire->Expires[0].Period = period; }),
              "ResourceExpire: the Period of BattlePointsBP is more than 1000000000 seconds");
  }
}

TEST(DefValidators, RejectNumbersThatNoGameCanHandle) {
  EXPECT_EQ(ValidateWith([](auto& it) { it.EnemySettingsDefs[0].MaxEnemies = 1'000'000; }),
            "EnemySettingsDefs.MaxEnemies is 1000000, not from -1 to 1000");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].Rect.width = NAN; }),
            "LevelDefs.Rect.width is nan, not from 0 to 1000");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].Objects.resize(100'000); }),
            "LevelDefs.Objects.Count is 100000, not from 0 to 10000");
  EXPECT_EQ(ValidateWith([](auto& it) {
              it.WeaponDefs[0].AttributeBaseValues[AttributeType::WeaponDamage] = 1e9f;
              it.WeaponDefs[0].AttributeBaseValues[AttributeType::WeaponBurstCount] = 1e9f;
            }),
            "WeaponDefs.AttributeBaseValues.WeaponBurstCount.Value is 1000000000, more than 100");
}

}  // namespace
}  // namespace kelpo
