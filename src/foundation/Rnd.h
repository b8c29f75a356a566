#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <iterator>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

#include "foundation/Vector2.h"
#include "foundation/WeightedValue.h"

namespace kelpo {

struct IntegerInterval;
struct Rect;

// Random numbers that client and server draw alike: the same seed and the same calls give the same values.
// The number and order of draws of every operation are a contract between them. So never write two draws in
// one expression: the compiler may evaluate either first.
class Rnd {
 public:
  Rnd() : Rnd(DrawSeed()) {}
  explicit Rnd(std::int32_t seed);

  // Returns the seed for generators that are constructed without one. By default it is the clock; tests
  // replace it before they begin, to get the same results in every run.
  static std::int32_t (*DrawSeed)();

  float Value() { return static_cast<float>(NextUnit()); }  // 0 to 1, 1 only by rounding
  Vector2 InsideUnitBox();                                  // -0.5 to 0.5

  int InsideInterval(int from, int to);  // excluding `to`, unless both are equal
  int InsideInterval(const IntegerInterval& interval);
  float InsideInterval(float from, float to) { return (to - from) * Value() + from; }
  Vector2 InsideRect(const Rect& rect);

  // Returns a random index, with a probability proportional to its weight. If all weights are 0, all indexes
  // are equally likely.
  int GetWeighted(std::span<const int> weights);
  // The same for values, but throws if all weights are 0.
  template <typename T>
  const T& GetWeighted(const std::vector<WeightedValue<T>>& values);

  template <typename Collection>
  decltype(auto) GetAny(Collection& collection);
  template <typename T>
  std::vector<T> GetAny(const std::vector<T>& list, int count);  // distinct positions, in order of drawing

  template <typename List>
  void Shuffle(List& list);

  // Puts each item into a random bucket, which is more likely the more room it has left. Reduces the sizes by
  // the items, and returns the bucket of each item.
  std::vector<int> ArrangeToBuckets(std::span<int> bucketSizes, int numberOfItems);

  std::int32_t NextRaw();  // from 0 to below 2147483647
  double NextUnit() {      // from 0 to below 1
    return NextRaw() * (1.0 / 2147483647);
  }
  template <std::integral T>
  T NextBelow(T end) {
    if (end < 0) throw std::out_of_range("'maxValue' must be greater than zero.");
    return static_cast<T>(NextUnit() * static_cast<double>(end));
  }

 private:
  // Knuth's subtractive generator: each draw is the difference of two earlier ones.
  std::array<std::int32_t, 56> _table{};  // entry 0 stays unused
  std::int32_t _next = 0;
  std::int32_t _lagged = 21;
};

template <typename T>
const T& Rnd::GetWeighted(const std::vector<WeightedValue<T>>& values) {
  std::int64_t total = 0;
  for (const auto& value : values) total += value.Weight;
  const std::int64_t target = NextBelow(total);
  std::int64_t sum = 0;
  for (const auto& value : values) {
    sum += value.Weight;
    if (sum > target) return value.Value;
  }
  throw std::runtime_error("There is no value with a weight above zero.");
}

template <typename Collection>
decltype(auto) Rnd::GetAny(Collection& collection) {
  const int count = static_cast<int>(std::size(collection));
  const int position = NextBelow(count);
  if (position >= count) throw std::out_of_range("There is nothing to choose from.");
  return *std::next(std::begin(collection), position);
}

template <typename T>
std::vector<T> Rnd::GetAny(const std::vector<T>& list, int count) {
  const int size = static_cast<int>(list.size());
  std::vector<bool> picked(list.size());
  std::vector<T> result;
  for (int left = count < size ? count : size; left > 0; --left) {
    int position = NextBelow(size);
    while (picked[position]) position = NextBelow(size);
    picked[position] = true;
    result.push_back(list[position]);
  }
  return result;
}

template <typename List>
void Rnd::Shuffle(List& list) {
  const int count = static_cast<int>(std::size(list));
  for (int index = 1; index < count; ++index) {
    const int other = NextBelow(index + 1);
    using std::swap;
    if (other != index) swap(list[index], list[other]);
  }
}

}  // namespace kelpo
