#pragma once

#include <cstdint>
#include <string>

#include "foundation/Vector2.h"

namespace kelpo {

// A Vector2 as client and server send it: in whole hundredths.
struct FixedVector2 {
  std::int32_t X = 0;
  std::int32_t Y = 0;

  // Multiplies in single precision before rounding, so 0.145 gives 14.
  static std::int32_t FloatToFixed(float value) { return Mathf::RoundToInt(value * 100); }
  static constexpr float FixedToFloat(std::int32_t value) { return static_cast<float>(value) / 100; }

  static FixedVector2 FromVector2(Vector2 v) { return {FloatToFixed(v.x), FloatToFixed(v.y)}; }
  static constexpr Vector2 ToVector2(FixedVector2 v) { return {FixedToFloat(v.X), FixedToFloat(v.Y)}; }

  std::string ToString() const { return "(" + std::to_string(X) + ", " + std::to_string(Y) + ")"; }

  friend constexpr bool operator==(const FixedVector2&, const FixedVector2&) = default;
};

}  // namespace kelpo
