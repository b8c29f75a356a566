#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iterator>
#include <limits>

namespace kelpo {

class Rnd;

// Maths on single-precision floats, with the constants and the rounding that both peers of a match use.
namespace Mathf {

inline constexpr float PI = 3.14159274f;
inline constexpr float Infinity = std::numeric_limits<float>::infinity();
inline constexpr float NegativeInfinity = -Infinity;
inline constexpr float Deg2Rad = 0.0174532924f;
inline constexpr float Rad2Deg = 57.2957802f;
inline constexpr float Epsilon = 1e-05f;

// Trigonometry, powers and logarithms use double precision, which gives the same results on every machine.
inline float Sin(float radians) { return static_cast<float>(std::sin(static_cast<double>(radians))); }
inline float Cos(float radians) { return static_cast<float>(std::cos(static_cast<double>(radians))); }
inline float Tan(float radians) { return static_cast<float>(std::tan(static_cast<double>(radians))); }
inline float Asin(float f) { return static_cast<float>(std::asin(static_cast<double>(f))); }
inline float Acos(float f) { return static_cast<float>(std::acos(static_cast<double>(f))); }
inline float Atan(float f) { return static_cast<float>(std::atan(static_cast<double>(f))); }
inline float Atan2(float y, float x) {
  return static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
}
inline float Pow(float f, float power) {
  return static_cast<float>(std::pow(static_cast<double>(f), static_cast<double>(power)));
}
inline float Exp(float power) { return static_cast<float>(std::exp(static_cast<double>(power))); }
inline float Log(float f) { return static_cast<float>(std::log(static_cast<double>(f))); }
inline float Log(float f, float base) {
  return static_cast<float>(std::log(static_cast<double>(f)) / std::log(static_cast<double>(base)));
}
inline float Log10(float f) { return static_cast<float>(std::log10(static_cast<double>(f))); }

inline float Sqrt(float f) { return std::sqrt(f); }
inline float Abs(float f) { return std::fabs(f); }
constexpr int Abs(int i) { return i < 0 ? -i : i; }

template <typename T>
constexpr T Min(T a, T b) {
  return a >= b ? b : a;
}
template <typename T>
constexpr T Max(T a, T b) {
  return a <= b ? b : a;
}
// Of a whole list; 0 when it is empty.
template <typename List>
constexpr auto Min(const List& list) {
  return std::empty(list) ? 0 : *std::min_element(std::begin(list), std::end(list));
}
template <typename List>
constexpr auto Max(const List& list) {
  return std::empty(list) ? 0 : *std::max_element(std::begin(list), std::end(list));
}

constexpr float Sign(float f) { return f < 0 ? -1.0f : 1.0f; }  // 1 for 0, too
template <typename T>
constexpr T Clamp(T value, T min, T max) {
  return Min(Max(value, min), max);
}
constexpr float Clamp01(float value) { return value < 0 ? 0.0f : Min(value, 1.0f); }
constexpr float LerpUnclamped(float a, float b, float t) { return a + (b - a) * t; }
constexpr float Lerp(float a, float b, float t) { return LerpUnclamped(a, b, Clamp01(t)); }
constexpr float SmoothStep(float a, float b, float t) {  // slow at both ends
  t = Clamp01(t);
  return LerpUnclamped(a, b, t * t * (3 - 2 * t));
}
constexpr float InverseLerp(float a, float b, float value) {
  return a == b ? 0.0f : Clamp01((value - a) / (b - a));
}
inline float MoveTowards(float current, float target, float maxDelta) {
  return Abs(target - current) <= maxDelta ? target : current + Sign(target - current) * maxDelta;
}

// Returns the next value on the way to the target, which it approaches like a damped spring without
// overshooting. Updates `currentVelocity`.
float SmoothDamp(float current, float target, float& currentVelocity, float smoothTime, float maxSpeed,
                 float deltaTime);

// Applies a gamma curve to values between -max and max, and returns others unchanged.
inline float Gamma(float value, float max, float gamma) {
  const float part = Abs(value) / max;
  return part > 1 ? value : Sign(value) * Pow(part, gamma) * max;
}

inline float Ceil(float f) { return std::ceil(f); }
inline float Floor(float f) { return std::floor(f); }
// Exact halves go to the even neighbour.
inline float Round(float f) { return static_cast<float>(std::nearbyint(static_cast<double>(f))); }

// Truncates. Returns the smallest integer for NaN and for values that don't fit.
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

// Map a growing value to the range 0 to `length`: Repeat starts again at 0, PingPong goes back and forth.
inline float Repeat(float t, float length) {
  return Clamp(t - Floor(t / length) * length, 0.0f, length);  // rounding may lead out of this range
}
inline float PingPong(float t, float length) { return length - Abs(Repeat(t, length * 2) - length); }

// Angles in degrees, always by the shorter way around, and counter-clockwise where both are equal.
inline float DeltaAngle(float current, float target) {
  const float turn = std::remainder(target - current, 360.0f);
  return turn == -180 ? 180 : turn;
}
inline float LerpAngle(float a, float b, float t) { return a + DeltaAngle(a, b) * Clamp01(t); }
inline float MoveTowardsAngle(float current, float target, float maxDelta) {
  const float turn = DeltaAngle(current, target);
  return Abs(turn) <= maxDelta ? target : current + Sign(turn) * maxDelta;
}
inline float SmoothDampAngle(float current, float target, float& currentVelocity, float smoothTime,
                             float maxSpeed, float deltaTime) {
  return SmoothDamp(current, current + DeltaAngle(current, target), currentVelocity, smoothTime, maxSpeed,
                    deltaTime);
}

std::int64_t RandomToLong(Rnd& rnd);  // any number from 0 up

}  // namespace Mathf

// The same with slightly different constants. Don't replace one set by the other: the results would differ.
namespace PlinthEngine::Mathf {

using namespace kelpo::Mathf;
inline constexpr float PI = 3.14159298f;
inline constexpr float Deg2Rad = 0.0174532905f;
inline constexpr float Epsilon = 1e-04f;

}  // namespace PlinthEngine::Mathf
}  // namespace kelpo
