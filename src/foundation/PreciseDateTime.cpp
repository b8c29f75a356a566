#include "foundation/PreciseDateTime.h"

#include <ctime>

namespace kelpo {

namespace {

// Unlike std::chrono::steady_clock, this clock also runs while the machine sleeps.
std::chrono::nanoseconds SinceBoot() {
  timespec now{};
  clock_gettime(CLOCK_BOOTTIME, &now);
  return std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec);
}

}  // namespace

DateTime PreciseDateTime::Now() const {
  struct Start {
    DateTime Sync = Calendar::now();
    std::chrono::nanoseconds Sw = SinceBoot();
  };
  static const Start start;
  return start.Sync + std::chrono::duration_cast<TimeSpan>(SinceBoot() - start.Sw);
}

}  // namespace kelpo
