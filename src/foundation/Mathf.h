#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

namespace kelpo {

// Maths on single-precision floats, with the constants and the rounding that both peers of a match use.
namespace Mathf {

inline constexpr float PI = 3.14159274f;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();
inline constexpr float NegativeInfinity = -Infinity;
inline constexpr float Deg2Rad = 0.0174532924f;
inline constexpr float Rad2Deg = 57.2957802f;
inline constexpr float Epsilon = 1e-05f;

// Trigonometry goes through double precision, which keeps it the same on every machine.
inline float Sin(float radians) { return static_cast<float>(std::sin(static_cast<double>(radians))); }
inline float Cos(float radians) { return static_cast<float>(std::cos(static_cast<double>(radians))); }
inline float Asin(float f) { return static_cast<float>(std::asin(static_cast<double>(f))); }
inline float Acos(float f) { return static_cast<float>(std::acos(static_cast<double>(f))); }
inline float Atan2(float y, float x) {
  return static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
}

inline float Sqrt(float f) { return std::sqrt(f); }
inline float Abs(float f) { return std::fabs(f); }

template <typename T>
constexpr T Min(T a, T b) {
  return a >= b ? b : a;
}
template <typename T>
constexpr T Max(T a, T b) {
  return a <= b ? b : a;
}

constexpr float Sign(float f) { return f < 0 ? -1.0f : 1.0f; }  // 1 for 0, too
constexpr float Clamp01(float value) { return value < 0 ? 0.0f : Min(value, 1.0f); }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr float InverseLerp(float a, float b, float value) {
  return a == b ? 0.0f : Clamp01((value - a) / (b - a));
}
inline float MoveTowards(float current, float target, float maxDelta) {
  return Abs(target - current) <= maxDelta ? target : current + Sign(target - current) * maxDelta;
}

// Exact halves go to the even neighbour.
inline float Round(float f) { return static_cast<float>(std::nearbyint(static_cast<double>(f))); }

// Cuts the fraction off. What fits no integer (NaN, too), gives the smallest one.
constexpr std::int32_t ToInt(float f) {
  constexpr float limit = 2147483648.0f;
  return f >= -limit && f < limit ? static_cast<std::int32_t>(f) : std::numeric_limits<std::int32_t>::min();
}
inline std::int32_t RoundToInt(float f) { return ToInt(Round(f)); }
inline std::int32_t CeilToInt(float f) { return ToInt(std::ceil(f)); }
inline std::int32_t FloorToInt(float f) { return ToInt(std::floor(f)); }

inline bool Approximately(float a, float b) {
  return Abs(b - a) < Max(1e-06f * Max(Abs(a), Abs(b)), Epsilon * 8);
}

}  // namespace Mathf

// The same operations beside constants that are off by a bit. Code that names one set keeps to it.
namespace PlinthEngine::Mathf {

using namespace kelpo::Mathf;
inline constexpr float PI = 3.14159298f;
inline constexpr float Deg2Rad = 0.0174532905f;
inline constexpr float Epsilon = 1e-04f;

}  // namespace PlinthEngine::Mathf
}  // namespace kelpo
