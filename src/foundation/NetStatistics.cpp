#include "foundation/NetStatistics.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace kelpo {

NetStatistics::NetStatistics(int maxNumberOfSamples, std::string name)
    : _maxNumberOfSamples(maxNumberOfSamples), _name(std::move(name)) {}

void NetStatistics::Add(int packetSize) {
  const std::lock_guard lock(_lock);
  if (static_cast<int>(_sizes.size()) < _maxNumberOfSamples) {
    _sizes.push_back(packetSize);
  } else {
    _sizes[_nextIndex] = packetSize;
  }
  _nextIndex = (_nextIndex + 1) % _maxNumberOfSamples;
}

int NetStatistics::NumberOfSamples() const {
  const std::lock_guard lock(_lock);
  return static_cast<int>(_sizes.size());
}

int NetStatistics::AverageSize() const { return Summarize().average; }
int NetStatistics::MinSize() const { return Summarize().min; }
int NetStatistics::MaxSize() const { return Summarize().max; }

NetStatistics::Summary NetStatistics::Summarize() const {
  const std::lock_guard lock(_lock);
  if (_sizes.empty()) throw std::logic_error("Sequence contains no elements");
  const auto [min, max] = std::minmax_element(_sizes.begin(), _sizes.end());
  const double sum = std::accumulate(_sizes.begin(), _sizes.end(), 0.0);
  return {static_cast<int>(sum / static_cast<double>(_sizes.size())), *min, *max};
}

std::string NetStatistics::ToString() const {
  if (IsEmpty()) return "Net stat. Empty";
  const auto [average, min, max] = Summarize();
  return fmt::format("Net stat {} Avg: {}b; Min: {}b; Max: {}b", _name, average, min, max);
}

}  // namespace kelpo
