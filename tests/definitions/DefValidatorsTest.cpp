#include <gtest/gtest.h>

#include "definitions/DefValidators.h"
#include "definitions/fixtures/PlayableSet.h"

namespace kelpo {
namespace {

std::optional<std::string> Validate(const InitialSlots& slots) {
  DefinitionsDto definitions = PlayableSet();
  definitions.InitialInventoryDef = InitialInventoryDef{{1, 2, 3}, slots};
  BaseDataFacade::InitFromDto(std::move(definitions));
  return ValidateDefs(BaseDataFacade::Instance());
}

TEST(DefValidators, WantTheInitialSlotsToBeOwned) {
  EXPECT_EQ(Validate({0, 1, -1, 2, {3}}), std::nullopt);
  EXPECT_EQ(Validate({0, 7, 1, 1, {9}}), "Backpack 7 is not present in InventoryItemIds");
  EXPECT_EQ(Validate({1, 1, 1, 1, {3, 0}}), "Perk 0 is not present in InventoryItemIds");
}

}  // namespace
}  // namespace kelpo
