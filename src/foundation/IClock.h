#pragma once

#include "foundation/DateTime.h"

namespace kelpo {

// What tells the time to all that measures it: frames of a match, countdowns, expiry, the ping. Nobody asks
// the system itself, so a test can let an evening pass in a moment.
class IClock {
 public:
  virtual ~IClock() = default;
  virtual DateTime Now() const = 0;
};

}  // namespace kelpo
