#pragma once

namespace kelpo {

// Whole numbers from Min to Max, both included.
struct IntegerInterval {
  int Min = 0;
  int Max = 0;

  friend constexpr bool operator==(const IntegerInterval&, const IntegerInterval&) = default;
};

}  // namespace kelpo
