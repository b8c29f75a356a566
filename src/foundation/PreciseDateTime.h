#pragma once

#include "foundation/DateTime.h"

namespace kelpo {

// The clock for lengths of time: UTC as it was when first asked, carried on by a steady clock, so it
// never jumps when somebody sets the clock of the machine.
struct PreciseDateTime {
  static DateTime Now();
};

}  // namespace kelpo
