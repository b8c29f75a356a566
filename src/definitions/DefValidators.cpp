#include "definitions/DefValidators.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/InitialInventoryDef.h"

namespace kelpo {

std::optional<std::string> ValidateDefs(const BaseDataFacade& defs) {
  for (const auto validate : {ValidateInitialInventory}) {
    if (auto error = validate(defs)) return error;
  }
  return std::nullopt;
}

std::optional<std::string> ValidateInitialInventory(const BaseDataFacade& defs) {
  const auto& inventory = defs.InitialInventoryDef;
  if (!inventory.has_value() || !inventory->InitialSlots.has_value()) return std::nullopt;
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
