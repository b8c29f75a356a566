#include "client/rooms/EvenBufferBoundsBalancer.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace kelpo {
namespace {

constexpr TimeSpan AverageTime = 2s;

// Removes all samples and returns their median: of an even number, the upper one of the middle two.
int TakeMedian(std::vector<int>& samples) {
  std::vector<int> sorted = std::exchange(samples, {});
  const auto middle = sorted.begin() + static_cast<std::ptrdiff_t>(sorted.size() / 2);
  std::nth_element(sorted.begin(), middle, sorted.end());
  return *middle;
}

}  // namespace

void EvenBufferBoundsBalancer::Process(int currentBufferCount) {
  if (IsEnabledFakeDelay) {
    MinCount = std::max(FakeDelay - 1, 0);
    MaxCount = FakeDelay + 1;
    return;
  }
  _counts.push_back(currentBufferCount);
  _differences.push_back(std::abs(std::exchange(_lastBufferCount, currentBufferCount) - currentBufferCount));
  if (_clock.Now() - _start < AverageTime) return;
  _start = _clock.Now();
  const int count = TakeMedian(_counts);
  const int half = TakeMedian(_differences) / 2;
  MinCount = std::max(0, count - half);
  // At least one message stays in the buffer. Otherwise the next late message would stop the match for a
  // tick, and the median would remain 0, so this would never change.
  MaxCount = std::max(1, count + half);
}

void EvenBufferBoundsBalancer::SetDefaultMinMax() {
  MinCount = 0;
  MaxCount = 2;
}

void EvenBufferBoundsBalancer::Clean() {
  _counts.clear();
  _differences.clear();
  SetDefaultMinMax();
}

}  // namespace kelpo
