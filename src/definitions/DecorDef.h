#pragma once

#include "definitions/BaseDef.h"
#include "definitions/Shapes.h"

namespace kelpo {

// A sprite that only decorates a level.
struct DecorDef : BaseDef {
  Vector2 Pivot;  // of the sprite, from (0, 0) at its lower left to (1, 1)

  RECORD(DecorDef, "Brantix.Common.StaticData.Models", Id, Name, Pivot)
};

}  // namespace kelpo
