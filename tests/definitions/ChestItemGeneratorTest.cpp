#include <gmock/gmock.h>

#include "definitions/ChestDef.h"
#include "definitions/ChestItemGenerator.h"

namespace kelpo {
namespace {

ChestItem Item(int stuff, int group, int weight, int min, int max) {
  return {stuff, group, weight, IntegerInterval{min, max}};
}

TEST(ChestItemGenerator, AddsUpTheSameStuff) {
  ChestDef chest;
  chest.Items = {Item(5, 1, 1, 1, 1), Item(7, 2, 1, 2, 2), Item(5, 3, 1, 3, 3)};
  EXPECT_THAT(ChestItemGenerator().GenerateItemsFromChest(chest),
              testing::ElementsAre(ItemOutOfChest{0, 5, 4}, ItemOutOfChest{0, 7, 2}));
}

TEST(ChestItemGenerator, DrawsAnItemAndThenItsAmountForEachGroup) {
  ChestDef chest;
  chest.Items = {Item(1, 3, 10, 0, 99), Item(2, 1, 10, 0, 99), Item(3, 3, 30, 0, 99), Item(4, 1, 0, 0, 99)};
  for (int seed = 0; seed < 50; ++seed) {
    Rnd draws(seed);
    const int first = draws.NextBelow(40) < 10 ? 1 : 3;
    const int firstAmount = draws.NextBelow(100);
    draws.NextBelow(10);
    const int secondAmount = draws.NextBelow(100);
    EXPECT_THAT(
        ChestItemGenerator(Rnd(seed)).GenerateItemsFromChest(chest),
        testing::ElementsAre(ItemOutOfChest{0, first, firstAmount}, ItemOutOfChest{0, 2, secondAmount}));
  }
}

TEST(ChestItemGenerator, AGroupWithoutWeightIsAnError) {
  ChestDef chest;
  chest.Items = {Item(1, 1, 0, 1, 1)};
  EXPECT_ANY_THROW(ChestItemGenerator().GenerateItemsFromChest(chest));
}

}  // namespace
}  // namespace kelpo
