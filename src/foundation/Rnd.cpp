#include "foundation/Rnd.h"

#include <fmt/format.h>

#include <chrono>
#include <limits>
#include <numeric>

#include "foundation/IntegerInterval.h"
#include "foundation/Rect.h"
#include "foundation/Wrapping.h"

namespace kelpo {
namespace {

constexpr std::int32_t Big = std::numeric_limits<std::int32_t>::max();
constexpr std::int32_t SeedBase = 161803398;

std::int32_t DifferenceOf(std::int32_t a, std::int32_t b) {
  const std::int32_t difference = WrapSubtract(a, b);
  return difference < 0 ? difference + Big : difference;
}

std::int32_t MillisecondsOfClock() {
  const auto now = std::chrono::steady_clock::now().time_since_epoch();
  return static_cast<std::int32_t>(std::chrono::duration_cast<std::chrono::milliseconds>(now).count());
}

}  // namespace

std::int32_t (*Rnd::DrawSeed)() = MillisecondsOfClock;

Rnd::Rnd(std::int32_t seed) {
  const std::int32_t subtraction = seed == std::numeric_limits<std::int32_t>::min() ? Big : std::abs(seed);
  std::int32_t current = SeedBase - subtraction;
  std::int32_t following = 1;
  _table[55] = current;
  for (int i = 1; i < 55; ++i) {
    const int index = 21 * i % 55;
    _table[index] = following;
    following = DifferenceOf(current, following);
    current = _table[index];
  }
  for (int round = 0; round < 4; ++round) {
    for (int i = 1; i < 56; ++i) _table[i] = DifferenceOf(_table[i], _table[1 + (i + 30) % 55]);
  }
}

std::int32_t Rnd::NextRaw() {
  if (++_next == 56) _next = 1;
  if (++_lagged == 56) _lagged = 1;
  std::int32_t result = WrapSubtract(_table[_next], _table[_lagged]);
  if (result == Big) --result;
  if (result < 0) result += Big;
  return _table[_next] = result;
}

Vector2 Rnd::InsideUnitBox() {
  const float x = Value() - 0.5f;
  const float y = Value() - 0.5f;
  return {x, y};
}

int Rnd::InsideInterval(int from, int to) {
  if (from > to) throw std::out_of_range("'minValue' cannot be greater than maxValue.");
  const std::int64_t range = static_cast<std::int64_t>(to) - from;
  if (range <= Big) return static_cast<int>(static_cast<std::int64_t>(NextUnit() * range) + from);

  // One draw has too few values for a range this wide; a second one gives the sign.
  const std::int32_t size = NextRaw();
  const std::int32_t sign = NextRaw();
  const double unit = ((sign % 2 == 0 ? -size : size) + 2147483646.0) / 4294967293.0;
  return static_cast<int>(static_cast<std::int64_t>(unit * range) + from);
}

int Rnd::InsideInterval(const IntegerInterval& interval) {
  return InsideInterval(interval.Min, WrapAdd(interval.Max, 1));
}

Vector2 Rnd::InsideRect(const Rect& rect) {
  const float x = rect.x + rect.width * Value();
  const float y = rect.y + rect.height * Value();
  return {x, y};
}

int Rnd::GetWeighted(std::span<const int> weights) {
  const auto total = std::accumulate(weights.begin(), weights.end(), std::int64_t(0));
  if (total == 0 && !weights.empty()) return NextBelow(static_cast<int>(weights.size()));
  const std::int64_t target = NextBelow(total);
  std::int64_t sum = 0;
  for (std::size_t i = 0; i < weights.size(); ++i) {
    sum += weights[i];
    if (sum > target) return static_cast<int>(i);
  }
  throw std::out_of_range("There is nothing to choose from.");
}

std::vector<int> Rnd::ArrangeToBuckets(std::span<int> bucketSizes, int numberOfItems) {
  auto total = std::accumulate(bucketSizes.begin(), bucketSizes.end(), std::int64_t(0));
  if (total < numberOfItems) {
    throw std::logic_error(
        fmt::format("Cannot arrange {} to buckets of {} total size", numberOfItems, total));
  }
  std::vector<int> buckets;
  for (int item = 0; item < numberOfItems; ++item) {
    const std::int64_t target = NextBelow(total--);
    std::int64_t sum = 0;
    for (std::size_t i = 0; i < bucketSizes.size(); ++i) {
      sum += bucketSizes[i];
      if (sum <= target) continue;
      --bucketSizes[i];
      buckets.push_back(static_cast<int>(i));
      break;
    }
  }
  return buckets;
}

}  // namespace kelpo
