#include "presentation/shapes/QuadraticBezier2.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace kelpo {
namespace {

bool IsBetween(float value, float a, float b) { return std::min(a, b) <= value && value <= std::max(a, b); }

// The real roots of a t² + b t + c; `a` may be 0.
std::vector<float> QuadraticRoots(float a, float b, float c) {
  if (a == 0) return b == 0 ? std::vector<float>() : std::vector{-c / b};
  const float inner = b * b - 4 * a * c;
  if (inner < 0) return {};
  return {(-b + std::sqrt(inner)) / (2 * a), (-b - std::sqrt(inner)) / (2 * a)};
}

}  // namespace

double CubicValue(double a, double b, double c, double d, double x) { return ((a * x + b) * x + c) * x + d; }

std::vector<double> CubicRoots(double a, double b, double c, double d) {
  if (a == 0) throw std::invalid_argument("First term in polynomial can not be 0.");
  const double p = b / a, q = (p * p - 3 * c / a) / 9;
  const double r = (27 * d / a + p * (2 * p * p - 9 * c / a)) / 54;
  if (r * r < q * q * q) {
    constexpr double Turn = 2 * std::numbers::pi;
    const double angle = std::acos(std::clamp(r / std::sqrt(q * q * q), -1.0, 1.0)), m = -2 * std::sqrt(q);
    return {m * std::cos(angle / 3) - p / 3, m * std::cos((angle + Turn) / 3) - p / 3,
            m * std::cos((angle - Turn) / 3) - p / 3};
  }
  const double root = -std::copysign(std::cbrt(std::abs(r) + std::sqrt(r * r - q * q * q)), r);
  return {root + (root == 0 ? 0 : q / root) - p / 3};
}

Vector2 QuadraticBezier2::Position(float t) const {
  t = Mathf::Clamp01(t);
  const float u = 1 - t;
  return u * (u * C0 + t * C1) + t * (u * C1 + t * C2);
}

Vector2 QuadraticBezier2::FirstDerivative(float t) const {
  t = Mathf::Clamp01(t);
  return 2 * (1 - t) * (C1 - C0) + 2 * t * (C2 - C1);
}

Vector2 QuadraticBezier2::Normal(float t) const {
  const Vector2 tangent = Tangent(t);
  return {tangent.y, -tangent.x};
}

float QuadraticBezier2::Length() const {
  const Vector2 way = (C1 - C0) * 2;
  const float a = 4 * Vector2::Dot(Bend(), Bend()), b = 4 * Vector2::Dot(way, Bend());
  const float c = Vector2::Dot(way, way);
  if (a == 0) return Vector2::Distance(C0, C2);
  const float s = 2 * std::sqrt(a + b + c), a2 = std::sqrt(a), a32 = 2 * a * a2, c2 = 2 * std::sqrt(c);
  const float r = b / a2;
  return (a32 * s + a2 * b * (s - c2) + (4 * c * a - b * b) * std::log((2 * a2 + r + s) / (r + c2))) /
         (4 * a32);
}

Vector2 QuadraticBezier2::Closest(Vector2 point) const {
  const Vector2 bend = Bend(), way = C1 - C0, from = C0 - point;
  Vector2 best = Vector2::Distance(point, C0) <= Vector2::Distance(point, C2) ? C0 : C2;
  const float a = Vector2::Dot(bend, bend), b = 3 * Vector2::Dot(way, bend);
  const float c = Vector2::Dot(from, bend) + 2 * Vector2::Dot(way, way), d = Vector2::Dot(from, way);
  const auto roots = a != 0   ? CubicRoots(a, b, c, d)
                     : c != 0 ? std::vector{double(-d / c)}
                              : std::vector<double>();
  for (const double root : roots) {
    const Vector2 place = Position(static_cast<float>(root));
    if (Vector2::Distance(place, point) < Vector2::Distance(best, point)) best = place;
  }
  return best;
}

bool QuadraticBezier2::Intersects(Vector2 from, Vector2 to) const {
  const Vector2 normal{from.y - to.y, to.x - from.x};
  const auto roots = QuadraticRoots(Vector2::Dot(normal, Bend()), Vector2::Dot(normal, (C1 - C0) * 2),
                                    Vector2::Dot(normal, C0) + from.x * to.y - from.y * to.x);
  return std::ranges::any_of(roots, [&](float t) {
    const Vector2 place = Position(t);
    return 0 <= t && t <= 1 && (from.x == to.x || IsBetween(place.x, from.x, to.x)) &&
           (from.y == to.y || IsBetween(place.y, from.y, to.y));
  });
}

}  // namespace kelpo
