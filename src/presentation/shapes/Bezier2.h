#pragma once

#include <utility>
#include <vector>

#include "foundation/Vector2.h"

namespace kelpo {

// A curve that begins at its first control point, ends at its last one, and is drawn to those between them.
// Places on it are told from 0 to 1.
class Bezier2 {
 public:
  static constexpr int MaxDegree = 31;
  enum BEZIER_DEGREE { LINEAR = 1, QUADRATIC, CUBIC, QUARTIC, QUINTIC };

  explicit Bezier2(std::vector<Vector2> control);  // 2 to 32 points
  explicit Bezier2(int degree);                    // all of them at (0, 0)

  std::vector<Vector2> Control;

  int Degree() const { return static_cast<int>(Control.size()) - 1; }
  Vector2 Position(float t) const;
  Vector2 FirstDerivative(float t) const;
  Vector2 Tangent(float t) const { return FirstDerivative(t).Normalized(); }
  Vector2 Normal(float t) const;  // to the right
  float Length(int steps = 64, float end = 1) const;

  // The place at this distance from the start, on a curve of this length: nearly.
  float Parametrize(float distance, float length) const;
  // Adds to each point, from the start to the end in equal steps of the place.
  void GetPositions(std::vector<Vector2>& points) const;
  // Points that are about so far apart; the first one is the start and the last one the end.
  std::vector<Vector2> Points(float spacing) const;

  // By drawing lines between lines, also beyond the ends.
  Vector2 DeCasteljau(float t) const;
  std::pair<Bezier2, Bezier2> Split(float t) const;
};

// The way that a perk flies from a player's hands.
Bezier2 PerkCurve(Vector2 from, Vector2 to);

}  // namespace kelpo
