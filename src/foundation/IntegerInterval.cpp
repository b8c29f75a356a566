#include "foundation/IntegerInterval.h"

#include <cmath>
#include <limits>
#include <stdexcept>

namespace kelpo {
namespace {

int Multiply(int bound, double multiplier) {
  // Rounds to millionths first: 50 * 1.15 is exactly 57.5, but a double is slightly less.
  const double product = std::nearbyint(std::nearbyint(bound * multiplier * 1e6) / 1e6);
  using Int = std::numeric_limits<int>;
  if (product >= Int::min() && product <= Int::max()) return static_cast<int>(product);
  throw std::overflow_error("Value was either too large or too small for an Int32.");
}

}  // namespace

IntegerInterval operator*(const IntegerInterval& interval, double multiplier) {
  return {Multiply(interval.Min, multiplier), Multiply(interval.Max, multiplier)};
}

}  // namespace kelpo
