#pragma once

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/widgets/Graphic.h"

namespace kelpo {

// Shows the skeleton of its object on a canvas. The skeleton's origin is at the rectangle's pivot, and its
// units are those of the canvas, times the object's scale.
class SkeletonGraphic final : public Graphic {
 public:
  void Draw(DrawList& list, const Affine& place, const class Color& color) override;
};

}  // namespace kelpo
