#include <gtest/gtest.h>

#include <functional>

#include "definitions/DefValidators.h"
#include "definitions/fixtures/PlayableSet.h"

namespace kelpo {
namespace {

std::optional<std::string> ValidateWith(const std::function<void(DefinitionsDto&)>& change) {
  DefinitionsDto definitions = PlayableSet();
  change(definitions);
  BaseDataFacade::InitFromDto(std::move(definitions));
  return ValidateDefs(BaseDataFacade::Instance());
}

std::optional<std::string> Validate(const InitialSlots& slots) {
  return ValidateWith([&](auto& it) { it.InitialInventoryDef = InitialInventoryDef{{1, 2, 3}, slots}; });
}

TEST(DefValidators, WantTheInitialSlotsToBeOwned) {
  EXPECT_EQ(Validate({0, 1, -1, 2, {3}}), std::nullopt);
  EXPECT_EQ(Validate({0, 7, 1, 1, {9}}), "Backpack 7 is not present in InventoryItemIds");
  EXPECT_EQ(Validate({1, 1, 1, 1, {3, 0}}), "Perk 0 is not present in InventoryItemIds");
}

TEST(DefValidators, SayWhatALevelLacks) {
  EXPECT_EQ(
      ValidateWith([](auto& it) { it.LevelDefs[0].Objects.push_back({ObjectType::Obstacle, "", 999}); }),
      "Level 1: 999 is not present in ObstacleDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.EnemySettingsDefs.clear(); }),
            "Level 1: 1 is not present in EnemySettingsDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.DropDefs.clear(); }),
            "Level 1: Kelpos1 is not present in DropDefs");
  EXPECT_EQ(ValidateWith([](auto& it) { it.LevelDefs[0].CollectorSpawnZones.clear(); }),
            "Level 1: more Collectors than CollectorSpawnZones for them");
}

}  // namespace
}  // namespace kelpo
