#pragma once

#include <algorithm>
#include <concepts>
#include <iterator>
#include <limits>
#include <ranges>
#include <utility>

#include "foundation/Equality.h"
#include "foundation/Pooled.h"

namespace kelpo {

// The value of the key, or the default value of its type.
template <typename Map>
typename Map::mapped_type GetOrDefault(const Map& map, const typename Map::key_type& key) {
  const auto found = map.find(key);
  return found == map.end() ? typename Map::mapped_type() : found->second;
}

// The index of the first item that passes the test, or is exactly equal to the value; -1 if there is none.
template <std::ranges::input_range Items, std::predicate<std::ranges::range_value_t<Items>> Passes>
int IndexOf(const Items& items, Passes passes) {
  int index = 0;
  for (const auto& item : items) {
    if (passes(item)) return index;
    ++index;
  }
  return -1;
}
template <std::ranges::input_range Items>
int IndexOf(const Items& items, const std::ranges::range_value_t<Items>& value) {
  using Item = std::ranges::range_value_t<Items>;
  return IndexOf(items, [&](const Item& item) { return ExactEqual(item, value); });
}
template <std::ranges::input_range Items, std::predicate<std::ranges::range_value_t<Items>> Passes>
bool Contains(const Items& items, Passes passes) {
  return IndexOf(items, passes) >= 0;
}

// Calls the action for each item of a copy, so the action may change the collection.
template <std::ranges::input_range Items, typename Action>
void ForEach(const Items& items, Action action) {
  for (auto& item : PooledBuffer(items)) action(item);
}

// Makes `target` hold the same items as `origin`. Items that stay keep their order; new ones are appended.
template <typename List, std::ranges::forward_range Items>
void SyncWith(List& target, const Items& origin) {
  std::erase_if(target, [&](const auto& item) { return IndexOf(origin, item) < 0; });
  for (const auto& item : origin) {
    if (IndexOf(target, item) < 0) target.push_back(item);
  }
}

struct AnyItem {
  bool operator()(const auto&) const { return true; }
};

// The item with the smallest key among those that pass the test: the first one if several are equal, a
// default item if there is none. Items whose key is NaN or positive infinity are ignored.
template <std::ranges::input_range Items, typename Key, typename Passes = AnyItem>
std::ranges::range_value_t<Items> WithMin(Items&& items, Key key, Passes passes = {}) {
  std::ranges::range_value_t<Items> best{};
  float least = std::numeric_limits<float>::max();
  for (auto&& item : items) {
    if (!passes(item)) continue;
    const float value = key(item);
    if (value < least) {
      least = value;
      best = item;
    }
  }
  return best;
}

template <std::ranges::input_range Items, typename Key>
std::ranges::range_value_t<Items> WithMax(Items&& items, Key key) {
  return WithMin(std::forward<Items>(items),
                 [&](const auto& item) { return -static_cast<float>(key(item)); });
}

}  // namespace kelpo
