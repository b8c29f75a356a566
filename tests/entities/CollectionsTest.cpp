#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "entities/WireName.h"
#include "entities/fixtures/House.h"

namespace kelpo::house {
namespace {

using testing::ElementsAre;

struct CollectionsTest : testing::Test {
  // The joint ids of the items.
  static std::vector<int> Ids(const PrimitiveCollection& collection) {
    std::vector<int> ids;
    for (const auto& entry : collection.Entries()) ids.push_back(entry.JointId);
    return ids;
  }
  // The changes in the log since the last call, in short: "+index:id" and "-index:id", "0" for cleared.
  std::string Changes() {
    std::string text;
    for (const AnyNetEvent& event : House.Dispatcher.Log.Since(_read)) {
      if (const auto* item = std::get_if<CollectionItemNetEvent>(&event)) {
        text += (item->EventType == ItemEventType::Added ? " +" : " -") + std::to_string(item->Index) + ":" +
                std::to_string(item->JointId);
      }
      if (std::holds_alternative<CollectionSimpleNetEvent>(event)) text += " 0";
    }
    _read = House.Dispatcher.Log.LastEventNumber;
    return text;
  }
  CollectionItemNetEvent Received(ItemEventType type, int index, int jointId, Value item, Value key = {}) {
    return {{}, type, index, jointId, std::move(item), std::move(key)};
  }

  TestHouse House;
  Room& Hall = House.Add<Room>();
  Lamp& A = House.Add<Lamp>();
  Lamp& B = House.Add<Lamp>();
  Lamp& C = House.Add<Lamp>();
  Lamp& D = House.Add<Lamp>();
  MList<Lamp*>& List = *Hall.Spares;
  MSet<Room*>& Set = *Hall.Neighbours;
  MDictionary<int, int>& Dictionary = *Hall.Prices;

 private:
  int _read = 0;
};

TEST_F(CollectionsTest, RefillReportsOnlyTheDifferences) {
  for (Lamp* lamp : {&A, &B, &C, &D}) List.Add(lamp);
  EXPECT_EQ(Changes(), " +0:-2 +1:-3 +2:-4 +3:-5");

  List.Refill({&A, &D});
  EXPECT_EQ(Changes(), " -2:-4 -2:-5 -1:-3 +1:-6");
  List.Set(1, &D);
  EXPECT_EQ(Changes(), "");
  List.Clear();
  EXPECT_EQ(Changes(), " -1:-6 -0:-2 0");
  EXPECT_THROW(List[0], std::out_of_range);
}

TEST_F(CollectionsTest, AnEntityHeldTwiceIsUnlinkedWithItsLastEntry) {
  List.Add(&A);
  List.Add(&B);
  List.Add(&A);
  List.RemoveAt(0);
  House.Container.Destroy(&A);
  EXPECT_THAT(Ids(List), ElementsAre(-3));
}

TEST_F(CollectionsTest, ItemsMustBeInAWorld) {
  Lamp stray;
  EXPECT_THROW(List.Add(&stray), std::invalid_argument);
  EXPECT_TRUE(List.IsEmpty());
}

// Each item present at the start is visited once, unless it is removed before its turn. New ones are skipped.
TEST_F(CollectionsTest, ItemsMayChangeDuringIteration) {
  const auto walk = [&](auto change) {
    List.Refill({&A, &B, &C, &D});
    std::vector<Lamp*> met;
    for (Lamp* lamp : List) {
      met.push_back(lamp);
      change(lamp);
    }
    return met;
  };
  EXPECT_THAT(walk([&](Lamp* lamp) { List.Remove(lamp); }), ElementsAre(&A, &B, &C, &D));
  EXPECT_THAT(walk([&](Lamp* lamp) { List.Set(List.IndexOf(lamp), &A); }), ElementsAre(&A, &B, &C, &D));
  EXPECT_THAT(walk([&](Lamp* lamp) {
                if (lamp == &B) List.RemoveAll([&](Lamp* it) { return it == &A || it == &C; });
                List.Insert(0, &A);
              }),
              ElementsAre(&A, &B, &D));
  EXPECT_THAT(walk([&](Lamp*) { List.Clear(); }), ElementsAre(&A));
  List.Refill({&A, &B, &C, &D});
  for (Lamp* lamp : List) House.Container.Destroy(lamp);
  EXPECT_TRUE(List.IsEmpty());
  EXPECT_TRUE(std::ranges::all_of(std::vector{&A, &B, &C, &D}, &Lamp::IsDestroyed));
}

TEST_F(CollectionsTest, CollectionsAreRanges) {
  for (Lamp* lamp : {&A, &B, &C}) List.Add(lamp);
  B.Power = 3;
  const auto strong = std::ranges::find_if(List, [](const Lamp* lamp) { return lamp->Power > 2; });
  EXPECT_EQ(*strong, &B);
  EXPECT_TRUE(std::ranges::none_of(List, &Lamp::IsDestroyed));
}

TEST_F(CollectionsTest, AddRangeAppendsAllItems) {
  List.AddRange(std::vector{&A, &B});
  List.AddRange(List);
  EXPECT_THAT(Ids(List), ElementsAre(-2, -3, -4, -5));
  EXPECT_EQ(List[3], &B);
}

TEST_F(CollectionsTest, ItemsKnowTheirIdIndexAndKey) {
  struct Parcel final : Entity {
    Property<int> Number{this, "Number", HoldsItemId};
    Property<int> Place{this, "Place", HoldsIndex};
    Property<int> Shelf{this, "Shelf", HoldsKey};
    std::array<int, 3> Label() const { return {Number, Place, Shelf}; }
  };
  Types().Add<Parcel>("House.Parcel");
  AddGenericTypes<MList<Parcel*>, MDictionary<int, Parcel*>>();
  auto& queue = House.Add<MList<Parcel*>>();
  auto& shelves = House.Add<MDictionary<int, Parcel*>>();
  auto& first = House.Add<Parcel>();
  auto& second = House.Add<Parcel>();

  queue.AddRange(std::vector{&first, &second});
  EXPECT_THAT(second.Label(), ElementsAre(-3, 1, 0));
  queue.Remove(&first);  // `second` keeps the index at which it was inserted
  EXPECT_THAT(second.Label(), ElementsAre(-3, 1, 0));
  queue.Clear();
  EXPECT_THAT(second.Label(), ElementsAre(0, 0, 0));
  shelves.Add(7, &second);
  EXPECT_THAT(second.Label(), ElementsAre(-2, 0, 7));
}

TEST_F(CollectionsTest, SetsCanBeCombinedAndCompared) {
  auto& kitchen = House.Add<Room>();
  auto& cellar = House.Add<Room>();
  const std::vector<Room*> upstairs = {&Hall, &kitchen, &Hall};
  const std::vector<Room*> downstairs = {&kitchen, &cellar, &cellar};

  Set.UnionWith(upstairs);
  EXPECT_TRUE(Set.SetEquals(upstairs) && Set.IsSupersetOf(upstairs) && Set.IsSubsetOf(upstairs));
  EXPECT_FALSE(Set.IsProperSubsetOf(upstairs) || Set.IsProperSupersetOf(upstairs));
  EXPECT_TRUE(Set.Overlaps(downstairs));
  EXPECT_FALSE(Set.IsSubsetOf(downstairs));

  const auto items = [this] {
    std::vector<Room*> all;
    std::ranges::copy(Set, std::back_inserter(all));
    return all;
  };
  Set.SymmetricExceptWith(downstairs);
  EXPECT_THAT(items(), ElementsAre(&Hall, &cellar));
  Set.IntersectWith(downstairs);
  EXPECT_THAT(items(), ElementsAre(&cellar));
  EXPECT_TRUE(Set.IsProperSubsetOf(downstairs));
  Set.UnionWith(Set);
  Set.ExceptWith(Set);
  EXPECT_TRUE(Set.IsEmpty());
}

TEST_F(CollectionsTest, NewItemsGetUnusedIds) {
  List.Add(&A);
  List.ApplyItemEvent(Received(ItemEventType::Added, 1, -3, Value(static_cast<Entity*>(&B))));
  List.Add(&C);
  EXPECT_THAT(Ids(List), ElementsAre(-2, -3, -4));
}

TEST_F(CollectionsTest, ReceivedListChangesAreChecked) {
  List.Add(&A);
  const Value b(static_cast<Entity*>(&B));
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Added, 0, -2, b)), std::invalid_argument);
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Added, 5, -9, b)), std::out_of_range);
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Added, -1, -9, b)), std::out_of_range);
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Added, 0, 4, b)), std::out_of_range);
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Removed, 0, -9, b)), std::invalid_argument);
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType(2), 0, -2, b)), std::out_of_range);
  const Value hall(static_cast<Entity*>(&Hall));
  EXPECT_THROW(List.ApplyItemEvent(Received(ItemEventType::Added, 0, -9, hall)), InvalidCast);
  EXPECT_THROW(Dictionary.ApplyItemEvent(Received(ItemEventType::Added, 0, -9, 5, true)), InvalidCast);
  EXPECT_THAT(Ids(List), ElementsAre(-2));
}

TEST_F(CollectionsTest, SetsAndDictionariesKeepTheIdsOfTheOtherSide) {
  const Value hall(static_cast<Entity*>(&Hall));
  Set.ApplyItemEvent(Received(ItemEventType::Added, 0, -7, hall));
  EXPECT_FALSE(Set.Add(&Hall));
  Set.ApplyItemEvent(Received(ItemEventType::Added, 0, -9, hall));  // the same item under its new id
  EXPECT_THAT(Ids(Set), ElementsAre(-9));
  Set.ApplyItemEvent(Received(ItemEventType::Removed, 0, -7, hall));
  EXPECT_TRUE(Set.Contains(&Hall));

  Dictionary.ApplyItemEvent(Received(ItemEventType::Added, 0, -7, 50, 1));
  EXPECT_EQ(Dictionary[1], 50);
  EXPECT_THROW(Dictionary.ApplyItemEvent(Received(ItemEventType::Added, 0, -8, 60, 1)),
               std::invalid_argument);
  Dictionary.ApplyItemEvent(Received(ItemEventType::Removed, 0, -7, 50, 1));
  EXPECT_TRUE(Dictionary.IsEmpty());
}

TEST_F(CollectionsTest, EveryDictionaryEntryGetsItsOwnId) {
  Dictionary.Add(1, 10);
  Dictionary.Set(1, 10);
  Dictionary.Set(2, 20);
  Dictionary.Set(1, 11);
  EXPECT_EQ(Changes(), " +0:-2 +0:-3 -0:-2 +0:-4");  // only lists have positions
  EXPECT_THROW(Dictionary.Add(1, 5), std::invalid_argument);
  try {
    Dictionary[9];
    FAIL();
  } catch (const std::out_of_range& error) {
    EXPECT_STREQ(error.what(), "Key 9 wasn't found in MDictionary<Int32,Int32> id:4 \"Prices\" of Room id:2");
  }
}

TEST_F(CollectionsTest, ReconcileRestoresTheOrderOfTheOtherSide) {
  for (Lamp* lamp : {&A, &B, &C}) List.Add(lamp);
  const auto entry = [](Lamp& lamp, int id) {
    return PrimitiveCollection::Entry{static_cast<Entity*>(&lamp), {}, id};
  };
  List.Reconcile(std::vector{entry(C, -4), entry(D, -6), entry(B, -3)});
  EXPECT_THAT(Ids(List), ElementsAre(-4, -6, -3));
  EXPECT_EQ(List[1], &D);
  EXPECT_TRUE(A.Node->AffectedCompounds.empty());
}

// Has the collection of all lamps.
class Census final : public Entity {
 public:
  Property<MAll<Lamp*>*> Lamps{this, "Lamps"};
};

TEST_F(CollectionsTest, MAllContainsAllEntitiesOfAClass) {
  Types().Add<Census>("House.Census");
  Types().Add<MAll<Lamp*>>("MAll<House.Lamp>");
  auto& census = House.Add<Census>();
  EXPECT_EQ(census.Lamps->Count(), 4);
  auto& lamp = House.Add<Lamp>();
  EXPECT_TRUE(census.Lamps->Contains(&lamp));
  House.Container.Destroy(&lamp);
  EXPECT_THAT(Ids(*census.Lamps), ElementsAre(-2, -3, -4, -5));
}

}  // namespace
}  // namespace kelpo::house
