#pragma once

#include <chrono>
#include <deque>
#include <utility>

#include "foundation/TimeSpan.h"

namespace kelpo {

// The average damage per second over the last `recordTime`.
class DpsCalculator {
 public:
  using Clock = std::chrono::steady_clock;
  using Time = Clock::time_point;

  explicit DpsCalculator(TimeSpan recordTime, Time now = Clock::now())
      : _recordTime(recordTime), _lastCalculationTime(now) {}

  double UpdateDelay = 1;  // seconds; until they have passed, CalculateDps returns its last result

  void RecordDamage(float damage, Time now = Clock::now()) { _damageBuffer.emplace_back(now, damage); }
  float CalculateDps(Time now = Clock::now());

 private:
  TimeSpan _recordTime;
  Time _lastCalculationTime;
  std::deque<std::pair<Time, float>> _damageBuffer;
  float _dpsValue = 0;
};

}  // namespace kelpo
