#pragma once

#include <algorithm>
#include <vector>

namespace kelpo {

// A priority queue of numbers, each with a cost: the lowest cost comes first and, among equal ones, the
// number that was added last. A sorted list is faster here than a heap: a search mostly adds cells that come
// next, and the list is so short that it stays in the processor's cache.
class CostQueue {
 public:
  bool IsEmpty() const { return _items.empty(); }

  void Push(int cost, int number) {
    const auto isBefore = [cost](const Item& item) { return item.Cost >= cost; };
    _items.insert(std::ranges::partition_point(_items, isBefore), {cost, number});
  }

  int TakeLowest() {
    const int number = _items.back().Number;
    _items.pop_back();
    return number;
  }

  void Clear() { _items.clear(); }

 private:
  struct Item {
    int Cost;
    int Number;
  };

  std::vector<Item> _items;  // from the highest cost to the lowest
};

}  // namespace kelpo
