#include <gmock/gmock.h>

#include <string>

#include "foundation/MultiDictionary.h"
#include "foundation/MultiKeyDictionary.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::ThrowsMessage;

TEST(MultiDictionary, HasAListForEachKey) {
  MultiDictionary<std::string, int> ages;
  ages.Add("cat", 3);
  ages.Add("cat", 8);
  ages.Add("cat", 3);
  EXPECT_THAT(ages["cat"], ElementsAre(3, 8, 3));
  EXPECT_TRUE(ages["dog"].empty());
  EXPECT_FALSE(ages.ContainsKey("dog"));

  EXPECT_TRUE(ages.Remove("cat", 3));
  EXPECT_FALSE(ages.Remove("cat", 5));
  EXPECT_THROW(ages.Remove("dog", 3), std::out_of_range);
  ages.RemoveAllValues([](int) { return true; });
  EXPECT_TRUE(ages.ContainsKey("cat"));
  EXPECT_TRUE(ages.Remove("cat"));
  EXPECT_FALSE(ages.Remove("cat"));
}

TEST(MultiKeyDictionary, ListsTheEntriesOfAFirstKey) {
  struct Seat {
    int Row;
    char Place;
    std::string Guest;
  };
  const std::vector<Seat> seats = {{1, 'a', "Ann"}, {1, 'c', "Carl"}, {2, 'a', "Bob"}};
  auto guests = ToMultiKeyDictionary(seats, &Seat::Row, &Seat::Place, &Seat::Guest);
  EXPECT_EQ(guests.Count(), 3u);
  EXPECT_THAT(guests.KeysFor(1), ElementsAre('a', 'c'));
  EXPECT_EQ(guests.Get(1, 'c'), "Carl");
  EXPECT_THROW(guests.Add(1, 'c', "Eve"), std::invalid_argument);
  guests.Set(1, 'c', "Eve");
  EXPECT_TRUE(guests.ContainsValue("Eve"));
  EXPECT_FALSE(guests.ContainsValue("Carl"));

  EXPECT_TRUE(guests.Remove(2, 'a'));
  EXPECT_FALSE(guests.Remove(2, 'a'));
  EXPECT_EQ(guests.GetLastDictionary(2), nullptr);
  EXPECT_THAT([&] { guests.Get(2, 'a'); },
              ThrowsMessage<std::out_of_range>("The given key (2, a) was not present in the dictionary."));
  EXPECT_THAT([&] { guests.KeysFor(2); },
              ThrowsMessage<std::out_of_range>("The given key 2 was not present in the dictionary."));
}

}  // namespace
}  // namespace kelpo
