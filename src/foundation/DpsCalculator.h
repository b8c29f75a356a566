#pragma once

#include <chrono>
#include <deque>
#include <utility>

#include "foundation/TimeSpan.h"

namespace kelpo {

// Damage per second over the last while.
class DpsCalculator {
 public:
  using Clock = std::chrono::steady_clock;
  using Time = Clock::time_point;

  explicit DpsCalculator(TimeSpan recordTime, Time now = Clock::now())
      : _recordTime(recordTime), _lastCalculationTime(now) {}

  double UpdateDelay = 1;  // seconds between two calculations; in between the last result stands

  void RecordDamage(float damage, Time now = Clock::now()) { _damageBuffer.emplace_back(now, damage); }
  float CalculateDps(Time now = Clock::now());

 private:
  TimeSpan _recordTime;
  Time _lastCalculationTime;
  std::deque<std::pair<Time, float>> _damageBuffer;
  float _dpsValue = 0;
};

}  // namespace kelpo
