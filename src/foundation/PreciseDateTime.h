#pragma once

#include "foundation/IClock.h"

namespace kelpo {

// The clock for lengths of time: UTC as it was when first asked, carried on by a steady clock, so it
// never jumps when somebody sets the clock of the machine.
class PreciseDateTime final : public IClock {
 public:
  DateTime Now() const override;
};

}  // namespace kelpo
