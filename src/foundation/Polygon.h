#pragma once

#include <vector>

#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

// Points in clockwise order.
class Polygon {
 public:
  std::vector<Vector2> Points;

  static Polygon NewBox(float size);  // a square around the origin

  Polygon Transform(Vector2 position) const;  // moved by `position`
  Polygon Inflate(float distance) const;      // every corner moved outwards; exact for right angles
  Rect GetBoundingBox() const;
  bool PointIsConcave(int pointIndex) const;

  friend bool operator==(const Polygon&, const Polygon&) = default;

 private:
  struct Corner {
    Vector2 Previous, Point, Next;
  };
  Corner CornerAt(int pointIndex) const;
};

}  // namespace kelpo
