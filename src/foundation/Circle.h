#pragma once

#include <string>

#include "foundation/Vector2.h"

namespace kelpo {

class Rnd;

struct Circle {
  Vector2 Center;
  float Radius = 0;

  bool IntersectsCircle(const Circle& other) const {  // touching isn't enough
    return Vector2::Distance(Center, other.Center) < Radius + other.Radius;
  }
  // A sector is a slice of a circle: `angle` degrees wide, its middle in `direction`.
  bool IntersectsSector(const Circle& sectorCircle, Vector2 direction, float angle) const;

  Vector2 GetRndPointInside(Rnd& rnd) const;  // denser towards the centre

  std::string ToString() const;

  friend bool operator==(const Circle& a, const Circle& b);  // exact
};

}  // namespace kelpo
