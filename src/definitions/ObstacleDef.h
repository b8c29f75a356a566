#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// A kind of obstacle. Its Name is the sprite's; a placed obstacle scales and turns the outline.
struct ObstacleDef : BaseDef {
  Optional<kelpo::Polygon> Polygon = kelpo::Polygon::NewBox(1);
  Vector2 Pivot;  // of the sprite, from (0, 0) at its lower left to (1, 1)

  RECORD(ObstacleDef, "Brantix.Common.StaticData.Models", Id, Name, Polygon, Pivot)
};

}  // namespace kelpo
