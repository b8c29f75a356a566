#pragma once

#include "foundation/IClock.h"

namespace kelpo {

// The clock of one machine, which can be set.
class ShiftedClock final : public IClock {
 public:
  explicit ShiftedClock(const IClock& base) : _base(base) {}
  DateTime Now() const override { return _base.Now() + Offset; }

  TimeSpan Offset{};

 private:
  const IClock& _base;
};

}  // namespace kelpo
