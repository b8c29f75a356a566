#include <gmock/gmock.h>

#include <functional>
#include <limits>
#include <string>

#include "foundation/IntegerInterval.h"
#include "foundation/Rnd.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

std::vector<std::int32_t> ThreeDraws(std::int32_t seed) {
  Rnd rnd(seed);
  std::vector<std::int32_t> draws;
  for (int i = 0; i < 3; ++i) draws.push_back(rnd.NextRaw());
  return draws;
}

TEST(Rnd, DrawsTheSameNumbersOnEveryPeer) {
  EXPECT_THAT(ThreeDraws(0), ElementsAre(1559595546, 1755192844, 1649316166));
  EXPECT_THAT(ThreeDraws(42), ElementsAre(1434747710, 302596119, 269548474));
  EXPECT_EQ(ThreeDraws(-42), ThreeDraws(42));
  EXPECT_EQ(ThreeDraws(std::numeric_limits<std::int32_t>::min()),
            ThreeDraws(std::numeric_limits<std::int32_t>::max()));
}

// Client and server must also agree on how many numbers an operation draws.
TEST(Rnd, TakesTheAgreedNumberOfDraws) {
  std::vector<int> one{1}, three{1, 2, 3}, weights{0, 0, 0}, buckets{1, 0, 2};
  const std::pair<int, std::function<void(Rnd&)>> operations[] = {
      {1, [](Rnd& rnd) { rnd.Value(); }},
      {2, [](Rnd& rnd) { rnd.InsideUnitBox(); }},
      {1, [](Rnd& rnd) { EXPECT_EQ(rnd.InsideInterval(5, 5), 5); }},
      {2, [](Rnd& rnd) { rnd.InsideInterval(-2000000000, 2000000000); }},
      {1, [&](Rnd& rnd) { rnd.GetAny(three); }},
      {0, [&](Rnd& rnd) { rnd.Shuffle(one); }},
      {2, [&](Rnd& rnd) { rnd.Shuffle(three); }},
      {1, [&](Rnd& rnd) { rnd.GetWeighted(weights); }},
      {3, [&](Rnd& rnd) { rnd.ArrangeToBuckets(buckets, 3); }},
  };
  for (std::size_t i = 0; i < std::size(operations); ++i) {
    Rnd used(7), expected(7);
    operations[i].second(used);
    for (int draw = 0; draw < operations[i].first; ++draw) expected.NextRaw();
    EXPECT_EQ(used.NextRaw(), expected.NextRaw()) << "operation " << i;
  }
}

TEST(Rnd, StaysWithinIntervals) {
  Rnd rnd(1);
  std::vector<int> seen(5);
  for (int i = 0; i < 200; ++i) {
    ++seen.at(rnd.InsideInterval(IntegerInterval{2, 4}));
    const int wide = rnd.InsideInterval(-2000000000, 2000000000);
    EXPECT_TRUE(wide >= -2000000000 && wide < 2000000000);
  }
  EXPECT_THAT(seen, ElementsAre(0, 0, testing::Gt(30), testing::Gt(30), testing::Gt(30)));
  EXPECT_THROW(rnd.InsideInterval(2, 1), std::out_of_range);
}

TEST(Rnd, FillsAllBitsOfLongNumbers) {
  Rnd rnd(1);
  std::int64_t bits = 0;
  for (int i = 0; i < 100; ++i) bits |= Mathf::RandomToLong(rnd);
  EXPECT_EQ(bits, std::numeric_limits<std::int64_t>::max());
}

TEST(Rnd, PicksByWeight) {
  Rnd rnd(1);
  const std::vector<int> weights{0, 5, 0};
  const std::vector<WeightedValue<std::string>> values{{0, "never"}, {1, "seldom"}, {9, "often"}};
  int often = 0;
  for (int i = 0; i < 1000; ++i) {
    EXPECT_EQ(rnd.GetWeighted(weights), 1);
    const std::string& value = rnd.GetWeighted(values);
    EXPECT_NE(value, "never");
    often += value == "often";
  }
  EXPECT_NEAR(often, 900, 40);
  EXPECT_ANY_THROW(rnd.GetWeighted(std::vector<WeightedValue<int>>{{0, 1}}));
  EXPECT_THROW(rnd.GetWeighted(std::vector<int>()), std::out_of_range);  // there is nothing to choose from
  const int most = std::numeric_limits<int>::max();
  EXPECT_GT(rnd.GetWeighted(std::vector{0, most, most}), 0);  // their sum doesn't fit an int
}

TEST(Rnd, PicksDistinctItems) {
  std::vector<int> picked = Rnd(3).GetAny(std::vector<int>{1, 2, 3}, 5);
  EXPECT_THAT(picked, testing::UnorderedElementsAre(1, 2, 3));
  EXPECT_THROW(Rnd(3).GetAny(picked = {}), std::out_of_range);
}

TEST(Rnd, FillsBucketsUpToTheirSize) {
  std::vector<int> sizes{1, 0, 2};
  EXPECT_THAT(Rnd(3).ArrangeToBuckets(sizes, 3), testing::UnorderedElementsAre(0, 2, 2));
  EXPECT_THAT(sizes, ElementsAre(0, 0, 0));
  sizes = {1};
  EXPECT_THAT([&] { Rnd(3).ArrangeToBuckets(sizes, 2); },
              testing::ThrowsMessage<std::logic_error>("Cannot arrange 2 to buckets of 1 total size"));
}

}  // namespace
}  // namespace kelpo
