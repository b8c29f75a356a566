#pragma once

#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// a x³ + b x² + c x + d
double CubicValue(double a, double b, double c, double d, double x);

// The real roots of that polynomial: one or three, not sorted. Throws if `a` is 0.
std::vector<double> CubicRoots(double a, double b, double c, double d);

// A Bezier curve with three control points. Its length, nearest points and intersections are computed
// exactly.
struct QuadraticBezier2 {
  Vector2 C0, C1, C2;

  Vector2 Position(float t) const;
  Vector2 FirstDerivative(float t) const;
  Vector2 Tangent(float t) const { return FirstDerivative(t).Normalized(); }
  Vector2 Normal(float t) const;  // to the right
  float Length() const;
  Vector2 Closest(Vector2 point) const;  // the nearest point on the curve
  // True if the straight line between these points crosses the curve.
  bool Intersects(Vector2 from, Vector2 to) const;

 private:
  Vector2 Bend() const { return C0 - C1 * 2 + C2; }  // zero for a straight line with C1 in the middle
};

}  // namespace kelpo
