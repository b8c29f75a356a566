#include "foundation/PreciseDateTime.h"

namespace kelpo {

DateTime PreciseDateTime::Now() const {
  using Steady = std::chrono::steady_clock;
  struct Start {
    DateTime Sync = Calendar::now();
    Steady::time_point Sw = Steady::now();
  };
  static const Start start;
  return start.Sync + std::chrono::duration_cast<TimeSpan>(Steady::now() - start.Sw);
}

}  // namespace kelpo
