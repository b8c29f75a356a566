#pragma once

#include <vector>

#include "foundation/Rnd.h"
#include "protocol/ItemOutOfChest.h"

namespace kelpo {

struct ChestDef;
struct StuffDef;

const StuffDef& StuffDefOf(const ItemOutOfChest& item);

// Draws the random content of chests.
class ChestItemGenerator {
 public:
  explicit ChestItemGenerator(Rnd rnd = Rnd()) : _rnd(rnd) {}

  // Draws one item of each group, in the order in which the groups first appear in the chest. If several
  // groups give the same stuff, it is returned as one item with the sum of the amounts.
  std::vector<ItemOutOfChest> GenerateItemsFromChest(const ChestDef& chestDef);

 private:
  Rnd _rnd;
};

}  // namespace kelpo
