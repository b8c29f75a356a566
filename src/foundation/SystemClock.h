#pragma once

#include "foundation/IClock.h"

namespace kelpo {

// The system's date and time (UTC). It jumps whenever somebody sets it. Small computers without a battery
// even start with a wrong date, until the network tells them the right one. So measure durations by
// PreciseDateTime.
class SystemClock final : public IClock {
 public:
  DateTime Now() const override { return Calendar::now(); }
};

}  // namespace kelpo
