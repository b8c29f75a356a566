#include "skeletons/SkeletonGraphicFitter.h"

#include <algorithm>

#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "foundation/Mathf.h"

namespace kelpo {

void SkeletonGraphicFitter::OnLateUpdate() {
  const auto* animation = Owner().Get<SkeletonAnimation>();
  const auto* room = Owner().Parent() != nullptr ? Owner().Parent()->Get<RectTransform>() : nullptr;
  if (animation == nullptr || !animation->HasData() || room == nullptr) return;
  if (_fitted == animation->Data() && _previousRoom == room->Size()) return;
  _fitted = animation->Data;
  _previousRoom = room->Size();
  FitToRectTransform();
}

void SkeletonGraphicFitter::FitToRectTransform() {
  auto& parent = *Owner().Parent()->Get<RectTransform>();
  if (FitterToMatch()) {
    Pivot = FitterToMatch->Pivot;
    Scale = FitterToMatch->Scale;
  } else {
    CalculatePivotAndScale(Owner().Get<SkeletonAnimation>()->Skeleton().Bounds(), parent.Size());
  }
  auto& own = Owner().GetOrAdd<RectTransform>();
  own.Pivot = parent.Pivot = own.AnchorMin = own.AnchorMax = Pivot;
  Owner().Transform().LocalScale = {Scale, Scale, 1};
}

// The pivot is the position of the skeleton's origin within its bounds.
void SkeletonGraphicFitter::CalculatePivotAndScale(const Rect& skeleton, Vector2 room) {
  if (Mathf::Approximately(skeleton.width, 0) || Mathf::Approximately(skeleton.height, 0)) {
    Pivot = {1, 1};
    Scale = 1;
    return;
  }
  Pivot = {ForceCenterX ? 0.5f : -skeleton.x / skeleton.width, -skeleton.y / skeleton.height};
  Scale = std::min(room.x / skeleton.width, room.y / skeleton.height);
}

}  // namespace kelpo
