#include "foundation/Color.h"

#include <fmt/format.h>

#include <stdexcept>

namespace kelpo {

float& Color::operator[](int index) {
  float* const parts[] = {&r, &g, &b, &a};
  if (index >= 0 && index < 4) return *parts[index];
  throw std::out_of_range("Invalid Color index!");
}

std::string Color::ToString() const { return fmt::format("({}, {}, {}, {})", r, g, b, a); }

Vector3 Color::RGBToHSV(const Color& color) {
  const float max = color.MaxColorComponent();
  const float range = max - Mathf::Min(color.r, Mathf::Min(color.g, color.b));
  if (range == 0) return {0, 0, max};
  const float sixths = max == color.r   ? (color.g - color.b) / range
                       : max == color.g ? (color.b - color.r) / range + 2
                                        : (color.r - color.g) / range + 4;
  return {Mathf::Repeat(sixths / 6, 1), range / max, max};
}

Color Color::HSVToRGB(float hue, float saturation, float value, bool hdr) {
  const auto part = [&](float sixths) {
    const float place = Mathf::Repeat(hue * 6 + sixths, 6);
    const float result = value * (1 - saturation * Mathf::Clamp01(Mathf::Min(place, 4 - place)));
    return hdr ? result : Mathf::Clamp01(result);
  };
  return {part(5), part(3), part(1)};
}

}  // namespace kelpo
