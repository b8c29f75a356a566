#include "foundation/Vector2Extention.h"

#include <stdexcept>

namespace kelpo {

Vector2 Vector2Extention::Normalize(Vector2 v) {
  const float length = v.Magnitude();
  return length == 0 ? Vector2::Zero : v * (1 / length);
}

Vector2 Vector2Extention::Projection(Vector2 a, Vector2 b) {
  const float length = b.Magnitude();
  return length == 0 ? a : Normalize(b) * (Vector2::Dot(a, b) / length);
}

Vector2 Vector2Extention::RotateInRadians(Vector2 v, float radians) {
  const float cos = Mathf::Cos(radians);
  const float sin = Mathf::Sin(radians);
  return {v.x * cos - v.y * sin, v.x * sin + v.y * cos};
}

Vector2 Vector2Extention::Rotate(Vector2 v, float degrees) {
  return RotateInRadians(v, degrees * Mathf::Deg2Rad);
}

Vector2 ExtensionVector2::Round(Vector2 v, int digits) {
  if (digits < 0 || digits > 15) throw std::out_of_range("Rounding digits must be between 0 and 15.");
  const double power = std::pow(10.0, digits);
  const auto round = [power](double value) {
    return static_cast<float>(std::fabs(value) < 1e16 ? std::nearbyint(value * power) / power : value);
  };
  return {round(v.x), round(v.y)};
}

}  // namespace kelpo
