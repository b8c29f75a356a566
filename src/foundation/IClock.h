#pragma once

#include "foundation/DateTime.h"

namespace kelpo {

// The clock for everything that measures time: frames of a match, countdowns, expiry, the ping. Use it
// instead of the system's clock, so that a test can simulate hours in a moment.
class IClock {
 public:
  virtual ~IClock() = default;
  virtual DateTime Now() const = 0;
};

}  // namespace kelpo
