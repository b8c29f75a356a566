#pragma once

namespace kelpo {

// Whole numbers from Min to Max, both included.
struct IntegerInterval {
  int Min = 0;
  int Max = 0;

  friend constexpr bool operator==(const IntegerInterval&, const IntegerInterval&) = default;
};

// Both ends times the multiplier, rounded half to even. Throws std::overflow_error if they don't fit an int.
IntegerInterval operator*(const IntegerInterval& interval, double multiplier);

}  // namespace kelpo
