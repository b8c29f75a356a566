#include "engine/stage/Clock.h"

namespace kelpo {

void Clock::Advance(TimeSpan elapsed) {
  const double seconds = std::chrono::duration<double>(elapsed).count();
  UnscaledDelta = static_cast<float>(seconds);
  Delta = UnscaledDelta * Scale;
  UnscaledTime += seconds;
  Time += seconds * Scale;
  Now += std::chrono::duration_cast<std::chrono::system_clock::duration>(elapsed);
  ++Frame;
}

}  // namespace kelpo
