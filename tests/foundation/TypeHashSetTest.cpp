#include <gmock/gmock.h>

#include "foundation/TypeHashSet.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(TypeHashSet, FindsObjectsByType) {
  struct Thing {
    virtual ~Thing() = default;
  };
  struct ILit {
    virtual ~ILit() = default;
  };
  struct Lamp : Thing, ILit {};
  struct Lantern final : Lamp {};
  Thing stone;
  Lamp lamp;
  Lantern lantern;

  TypeHashSet<Thing> things;
  things.Add(lantern);
  EXPECT_THAT(things.Get<ILit>(), ElementsAre(&lantern));
  things.Add(stone);
  things.Add(lamp);
  EXPECT_THAT(things.Get<ILit>(), ElementsAre(&lantern, &lamp));
  EXPECT_THAT(things.Get<Lantern>(), ElementsAre(&lantern));
  things.Remove(lantern);
  EXPECT_THAT(things.Get<ILit>(), ElementsAre(&lamp));
  EXPECT_THAT(things.All(), ElementsAre(&stone, &lamp));
  things.Clear();
  EXPECT_TRUE(things.Get<ILit>().empty());
}

}  // namespace
}  // namespace kelpo
