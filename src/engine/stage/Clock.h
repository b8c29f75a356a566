#pragma once

#include <chrono>

#include "foundation/TimeSpan.h"

namespace kelpo {

// The time of a frame. Whoever runs the frames says how long each took, so a test decides itself.
class Clock {
 public:
  float Delta = 0;          // seconds since the last frame, scaled
  float UnscaledDelta = 0;  // as they passed
  double Time = 0;          // sums of both
  double UnscaledTime = 0;
  std::chrono::system_clock::time_point Now = std::chrono::system_clock::now();
  long Frame = 0;
  float Scale = 1;  // 0 stops the game's time

  void Advance(TimeSpan elapsed);
};

}  // namespace kelpo
