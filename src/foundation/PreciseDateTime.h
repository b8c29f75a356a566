#pragma once

#include "foundation/IClock.h"

namespace kelpo {

// The clock for measuring durations. It reads the system's time (UTC) once and then follows a steady clock,
// so it never jumps when the system's time is changed. For dates, use SystemClock.
class PreciseDateTime final : public IClock {
 public:
  DateTime Now() const override;
};

}  // namespace kelpo
