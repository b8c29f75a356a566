#pragma once

#include <utility>
#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// A Bezier curve of any degree up to MaxDegree. A place on it is a number `t` from 0 to 1.
class Bezier2 {
 public:
  static constexpr int MaxDegree = 31;
  enum BEZIER_DEGREE { LINEAR = 1, QUADRATIC, CUBIC, QUARTIC, QUINTIC };

  explicit Bezier2(std::vector<Vector2> control);  // 2 to 32 points
  explicit Bezier2(int degree);                    // all control points are at (0, 0)

  std::vector<Vector2> Control;

  int Degree() const { return static_cast<int>(Control.size()) - 1; }
  Vector2 Position(float t) const;
  Vector2 FirstDerivative(float t) const;
  Vector2 Tangent(float t) const { return FirstDerivative(t).Normalized(); }
  Vector2 Normal(float t) const;  // to the right
  float Length(int steps = 64, float end = 1) const;

  // The approximate `t` at this distance from the start. `length` is that of the whole curve.
  float Parametrize(float distance, float length) const;
  // Adds a position on the curve to each of the points, with `t` in equal steps from 0 to 1.
  void GetPositions(std::vector<Vector2>& points) const;
  // Points about `spacing` apart; the first one is the start and the last one the end.
  std::vector<Vector2> Points(float spacing) const;

  // The position by De Casteljau's algorithm; `t` may be outside of 0 to 1.
  Vector2 DeCasteljau(float t) const;
  std::pair<Bezier2, Bezier2> Split(float t) const;
};

// The path of a perk from the hands of a player, who stands at `from`.
Bezier2 PerkCurve(Vector2 from, Vector2 to);

}  // namespace kelpo
