#include "client/rooms/EvenBufferBoundsBalancer.h"

#include <algorithm>
#include <cstdlib>
#include <utility>

namespace kelpo {
namespace {

constexpr TimeSpan AverageTime = 2s;

// Of an even number the upper one of the two in the middle.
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
  // With none in hand, the next one that comes late would make everybody stand still for a tick; and as none
  // was ever left then, it would stay so.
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
