#pragma once

#include <vector>

#include "foundation/Rnd.h"
#include "protocol/ItemOutOfChest.h"

namespace kelpo {

struct ChestDef;
struct StuffDef;

const StuffDef& StuffDefOf(const ItemOutOfChest& item);

// Opens chests: what comes out is a matter of chance.
class ChestItemGenerator {
 public:
  explicit ChestItemGenerator(Rnd rnd = Rnd()) : _rnd(rnd) {}

  // One item of each group, in the order in which the groups first stand in the chest. The same stuff from
  // several groups comes as one item.
  std::vector<ItemOutOfChest> GenerateItemsFromChest(const ChestDef& chestDef);

 private:
  Rnd _rnd;
};

}  // namespace kelpo
