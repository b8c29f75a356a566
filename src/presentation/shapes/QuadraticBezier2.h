#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// a x³ + b x² + c x + d
double CubicValue(double a, double b, double c, double d, double x);

// The real roots of that: one or three, not sorted. Without a cubic term it's an error.
std::vector<double> CubicRoots(double a, double b, double c, double d);

// A curve with three control points, of which more can be worked out exactly.
struct QuadraticBezier2 {
  Vector2 C0, C1, C2;

  Vector2 Position(float t) const;
  Vector2 FirstDerivative(float t) const;
  Vector2 Tangent(float t) const { return FirstDerivative(t).Normalized(); }
  Vector2 Normal(float t) const;  // to the right
  float Length() const;
  Vector2 Closest(Vector2 point) const;             // the nearest place on it
  bool Intersects(Vector2 from, Vector2 to) const;  // the line between them crosses it

 private:
  Vector2 Bend() const { return C0 - C1 * 2 + C2; }  // zero when it is straight and even
};

}  // namespace kelpo
