#pragma once

#include <chrono>

#include "foundation/TimeSpan.h"

namespace kelpo {

// The time of a frame. The caller of Advance says how long the frame took, so tests can choose it.
class Clock {
 public:
  float Delta = 0;          // seconds since the last frame, scaled
  float UnscaledDelta = 0;  // the same, but unscaled
  double Time = 0;          // the sums of Delta and UnscaledDelta
  double UnscaledTime = 0;
  std::chrono::system_clock::time_point Now = std::chrono::system_clock::now();
  long Frame = 0;
  float Scale = 1;  // 0 stops the game's time

  void Advance(TimeSpan elapsed);
};

}  // namespace kelpo
