#pragma once

#include <array>
#include <bit>
#include <cstdint>
#include <vector>

namespace kelpo {

// A priority queue of numbers, each with a cost: the lowest cost comes first and, among equal ones, the
// number that was added last. Costs are integers with an upper limit, so each cost has a list ("bucket") of
// its own. Bits mark the lists that aren't empty, and the bits of the next level mark groups of 64 of them.
// That makes it several times faster than a heap.
class CostQueue {
 public:
  explicit CostQueue(int maxCost) : _buckets(maxCost + 1, Nothing) {
    std::size_t count = _buckets.size();
    for (auto& level : _levels) level.resize(count = (count + 63) / 64);
  }

  bool IsEmpty() const { return _levels.back()[0] == 0; }

  void Push(unsigned cost, int number) {
    _items.push_back({number, cost, _buckets[cost]});
    _buckets[cost] = static_cast<int>(_items.size()) - 1;
    for (auto& level : _levels) {
      level[cost / 64] |= std::uint64_t{1} << cost % 64;
      cost /= 64;
    }
  }

  int TakeLowest() {
    unsigned cost = 0;
    for (auto level = _levels.rbegin(); level != _levels.rend(); ++level) {
      cost = cost * 64 + std::countr_zero((*level)[cost]);
    }
    const Item item = _items[_buckets[cost]];
    _buckets[cost] = item.Next;
    if (item.Next == Nothing) MarkEmpty(cost);
    return item.Number;
  }

  void Clear() {
    for (const Item& item : _items) {
      _buckets[item.Cost] = Nothing;
      for (unsigned cost = item.Cost; auto& level : _levels) level[cost /= 64] = 0;
    }
    _items.clear();
  }

 private:
  static constexpr int Nothing = -1;
  struct Item {
    int Number;
    unsigned Cost;
    int Next;  // the next item in the same bucket
  };

  void MarkEmpty(unsigned cost) {
    for (auto& level : _levels) {
      std::uint64_t& group = level[cost / 64];
      group &= ~(std::uint64_t{1} << cost % 64);
      if (group != 0) return;
      cost /= 64;
    }
  }

  std::vector<int> _buckets;  // the first item of each cost
  std::vector<Item> _items;
  std::array<std::vector<std::uint64_t>, 3> _levels;  // enough for 262,144 costs
};

}  // namespace kelpo
