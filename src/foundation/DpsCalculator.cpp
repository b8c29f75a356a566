#include "foundation/DpsCalculator.h"

#include <algorithm>
#include <cmath>

namespace kelpo {

float DpsCalculator::CalculateDps(Time now) {
  using Seconds = std::chrono::duration<double>;
  if (Seconds(now - _lastCalculationTime).count() <= UpdateDelay) return _dpsValue;

  _lastCalculationTime = now;
  while (!_damageBuffer.empty() && _damageBuffer.front().first < now - _recordTime) _damageBuffer.pop_front();
  if (_damageBuffer.empty()) return _dpsValue = 0;

  float sum = 0;
  for (const auto& [time, damage] : _damageBuffer) sum += damage;
  // At least 1 ms, to avoid a division by 0 for damage that was recorded just now.
  const Seconds elapsed = std::max<Seconds>(now - _damageBuffer.front().first, 1ms);
  return _dpsValue = sum / static_cast<float>(std::ceil(elapsed.count()));
}

}  // namespace kelpo
