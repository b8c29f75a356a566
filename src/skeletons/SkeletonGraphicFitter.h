#pragma once

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/RectTransform.h"

namespace kelpo {

// Scales the SkeletonGraphic on the same object so that any skeleton fits into the parent's rectangle.
class SkeletonGraphicFitter final : public Component {
 public:
  Field<bool> ForceCenterX{this, "ForceCenterX"};
  Field<Handle<SkeletonGraphicFitter>> FitterToMatch{this, "FitterToMatch"};  // uses its pivot and scale

  Vector2 Pivot{1, 1};
  float Scale = 1;

  void FitToRectTransform();

 private:
  void OnLateUpdate() override;
  void CalculatePivotAndScale(const Rect& skeleton, Vector2 room);

  std::shared_ptr<const SkeletonData> _fitted;
  Vector2 _previousRoom;
};

}  // namespace kelpo
