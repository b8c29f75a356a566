#include <gmock/gmock.h>

#include <map>
#include <string>

#include "foundation/Collections.h"
#include "foundation/Vector2.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

TEST(Collections, ForEachLetsTheActionChangeTheSource) {
  std::vector<int> items = {1, 2, 3};
  int sum = 0;
  ForEach(items, [&](int item) {
    sum += item;
    items.push_back(item);
    if (item == 2) ForEach(items, [&](int inner) { sum += 100 * inner; });
  });
  EXPECT_EQ(sum, 6 + 100 * (1 + 2 + 3 + 1 + 2));
}

TEST(Collections, SyncWithKeepsTheOrderOfRemainingItems) {
  std::vector<char> target = {'a', 'b', 'c'};
  SyncWith(target, std::vector<char>{'c', 'd', 'a', 'd'});
  EXPECT_THAT(target, ElementsAre('a', 'c', 'd'));
}

TEST(Collections, WithMinAndWithMaxReturnTheFirstBestItem) {
  struct Target {
    char Name;
    float Distance;
  };
  const float infinity = std::numeric_limits<float>::infinity();
  const std::vector<Target> targets = {{'a', NAN}, {'b', 7}, {'c', 3}, {'d', 7}, {'e', 3}, {'f', infinity}};
  const auto distance = [](const Target& target) { return target.Distance; };

  EXPECT_EQ(WithMin(targets, distance).Name, 'c');
  EXPECT_EQ(WithMin(targets, distance, [](const Target& target) { return target.Name > 'c'; }).Name, 'e');
  EXPECT_EQ(WithMin(targets, distance, [](const Target& target) { return target.Name > 'e'; }).Name, 0);
  EXPECT_EQ(WithMax(targets, [](const Target& t) { return t.Name == 'f' ? -1 : t.Distance; }).Name, 'b');
}

TEST(Collections, IndexOfFindsValuesAndPredicates) {
  const std::vector<std::string> words = {"door", "lamp", "lamp"};
  const auto isLong = [](const std::string& word) { return word.size() > 4; };
  EXPECT_EQ(IndexOf(words, "lamp"), 1);
  EXPECT_EQ(IndexOf(words, "roof"), -1);
  EXPECT_EQ(IndexOf(words, std::not_fn(isLong)), 0);
  EXPECT_FALSE(Contains(words, isLong));

  const std::vector<Vector2> points = {{1e-6f, 0}, {0, 0}};  // equal by ==
  EXPECT_EQ(IndexOf(points, Vector2{0, 0}), 1);
}

TEST(Collections, GetOrDefaultAddsNothing) {
  const std::map<int, float> map = {{1, 2.0f}};
  EXPECT_EQ(GetOrDefault(map, 1), 2.0f);
  EXPECT_EQ(GetOrDefault(map, 2), 0.0f);
}

TEST(Pooled, ReusesMemory) {
  const int* memory = nullptr;
  {
    Pooled<std::vector<int>> list;
    list->assign(100, 7);
    memory = list->data();
  }
  Pooled<std::vector<int>> again;
  Pooled<std::vector<int>> another;
  EXPECT_TRUE(again->empty());
  EXPECT_EQ(again->data(), memory);
  EXPECT_NE(another->data(), memory);
}

}  // namespace
}  // namespace kelpo
