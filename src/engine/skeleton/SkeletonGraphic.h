#pragma once

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {

// Shows the skeleton of its object on a canvas: its zero point is the pivot of the rectangle, and a unit
// of it is one of the canvas, times the scale of the object.
class SkeletonGraphic final : public Graphic {
 public:
  void Draw(DrawList& list, const Affine& place, const class Color& color) override;
};

}  // namespace kelpo
