#include "definitions/ChestItemGenerator.h"

#include "definitions/BaseDataFacade.h"
#include "definitions/ChestDef.h"
#include "foundation/Wrapping.h"

namespace kelpo {

const StuffDef& StuffDefOf(const ItemOutOfChest& item) {
  return BaseDataFacade::Instance().StuffDefs[item.StuffId];
}

std::vector<ItemOutOfChest> ChestItemGenerator::GenerateItemsFromChest(const ChestDef& chestDef) {
  Map<std::int32_t, std::vector<WeightedValue<const ChestItem*>>> groups;
  for (const ChestItem& item : chestDef.Items) groups[item.Group].push_back({item.Weight, &item});

  Map<std::int32_t, std::int32_t> amounts;  // by stuff
  for (const auto& [id, items] : groups) {
    const ChestItem& item = *_rnd.GetWeighted(items);
    std::int32_t& amount = amounts[item.StuffId];
    amount = WrapAdd(amount, _rnd.InsideInterval(*item.AmountInterval));
  }

  std::vector<ItemOutOfChest> result;
  for (const auto& [stuffId, amount] : amounts) result.push_back({0, stuffId, amount});
  return result;
}

}  // namespace kelpo
