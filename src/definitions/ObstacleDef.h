#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// A kind of obstacle. Name is also the name of its sprite. Obstacles in a level scale and rotate the polygon.
struct ObstacleDef : BaseDef {
  Optional<kelpo::Polygon> Polygon = kelpo::Polygon::NewBox(1);
  Vector2 Pivot;  // of the sprite, from (0, 0) at its lower left to (1, 1)

  RECORD(ObstacleDef, "Brantix.Common.StaticData.Models", Id, Name, Polygon, Pivot)
};

}  // namespace kelpo
