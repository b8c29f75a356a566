#pragma once

#include "foundation/Mathf.h"

namespace kelpo {

// Red, green, blue and alpha, each nominally from 0 to 1. A colour without arguments is all zero.
struct Color {
  float r = 0, g = 0, b = 0, a = 0;

  constexpr Color() = default;
  constexpr Color(float red, float green, float blue, float alpha = 1)
      : r(red), g(green), b(blue), a(alpha) {}

  static const Color Red, Green, Blue, White, Black, Yellow, Orange, Cyan, Magenta, Gray;

  constexpr Color WithAlpha(float alpha) const { return {r, g, b, a * alpha}; }  // times what it has
  constexpr Color RGBMultiplied(float f) const { return {r * f, g * f, b * f, a}; }
  constexpr Color RGBMultiplied(const Color& f) const { return {r * f.r, g * f.g, b * f.b, a}; }
  constexpr float Grayscale() const { return 0.298999995f * r + 0.587000012f * g + 0.114f * b; }

  static constexpr Color Lerp(const Color& from, const Color& to, float t) {
    return {Mathf::Lerp(from.r, to.r, t), Mathf::Lerp(from.g, to.g, t), Mathf::Lerp(from.b, to.b, t),
            Mathf::Lerp(from.a, to.a, t)};
  }

  friend constexpr bool operator==(const Color&, const Color&) = default;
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

}  // namespace kelpo
