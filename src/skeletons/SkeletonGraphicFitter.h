#pragma once

#include "engine/skeleton/SkeletonAnimation.h"
#include "engine/stage/RectTransform.h"

namespace kelpo {

// Beside a SkeletonGraphic: makes it as large as fits into the rectangle above, whatever the skeleton is.
class SkeletonGraphicFitter final : public Component {
 public:
  Field<bool> ForceCenterX{this, "ForceCenterX"};
  Field<Handle<SkeletonGraphicFitter>> FitterToMatch{this, "FitterToMatch"};  // takes the place of that one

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
