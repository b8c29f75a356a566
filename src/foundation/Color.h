#pragma once

#include <string>

#include "foundation/Vector3.h"

namespace kelpo {

// Red, green, blue and alpha, each nominally from 0 to 1. A colour without arguments is all zero.
struct Color {
  float r = 0, g = 0, b = 0, a = 0;

  constexpr Color() = default;
  constexpr Color(float red, float green, float blue, float alpha = 1)
      : r(red), g(green), b(blue), a(alpha) {}

  static const Color Red, Green, Blue, White, Black, Yellow, Orange, Cyan, Magenta, Gray, Clear;

  float& operator[](int index);
  float operator[](int index) const { return const_cast<Color&>(*this)[index]; }

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, a * alpha}; }  // multiplied, not replaced
  constexpr Color RGBMultiplied(float f) const { return {r * f, g * f, b * f, a}; }
  constexpr Color RGBMultiplied(const Color& f) const { return {r * f.r, g * f.g, b * f.b, a}; }
  constexpr float Grayscale() const { return 0.298999995f * r + 0.587000012f * g + 0.114f * b; }
  constexpr float MaxColorComponent() const { return Mathf::Max(r, Mathf::Max(g, b)); }
  std::string ToString() const;

  friend constexpr Color operator+(const Color& a, const Color& b) {
    return {a.r + b.r, a.g + b.g, a.b + b.b, a.a + b.a};
  }
  friend constexpr Color operator-(const Color& a, const Color& b) {
    return {a.r - b.r, a.g - b.g, a.b - b.b, a.a - b.a};
  }
  friend constexpr Color operator*(const Color& a, const Color& b) {
    return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
  }
  friend constexpr Color operator*(const Color& a, float f) { return {a.r * f, a.g * f, a.b * f, a.a * f}; }
  friend constexpr Color operator*(float f, const Color& a) { return a * f; }
  friend constexpr Color operator/(const Color& a, float f) { return {a.r / f, a.g / f, a.b / f, a.a / f}; }
  friend constexpr bool operator==(const Color&, const Color&) = default;

  static constexpr Color LerpUnclamped(const Color& from, const Color& to, float t) {
    return from + (to - from) * t;
  }
  static constexpr Color Lerp(const Color& from, const Color& to, float t) {
    return LerpUnclamped(from, to, Mathf::Clamp01(t));
  }

  // Hue, saturation and value, each from 0 to 1. Without `hdr`, the channels of the result are limited to 1.
  static Vector3 RGBToHSV(const Color& color);
  static Color HSVToRGB(float hue, float saturation, float value, bool hdr = true);
};

inline constexpr Color Color::Red{1, 0, 0};
inline constexpr Color Color::Green{0, 1, 0};
inline constexpr Color Color::Blue{0, 0, 1};
inline constexpr Color Color::White{1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0};
inline constexpr Color Color::Yellow{1, 0.921568632f, 0.0156862754f};
inline constexpr Color Color::Orange{1, 0.5f, 0};
inline constexpr Color Color::Cyan{0, 1, 1};
inline constexpr Color Color::Magenta{1, 0, 1};
inline constexpr Color Color::Gray{0.5f, 0.5f, 0.5f};
inline constexpr Color Color::Clear{};

}  // namespace kelpo
