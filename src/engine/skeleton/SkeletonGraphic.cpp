#include "engine/skeleton/SkeletonGraphic.h"

#include "engine/stage/SceneObject.h"

namespace kelpo {

void SkeletonGraphic::Draw(DrawList& list, const Affine& place, const class Color& color) {
  auto* animation = Owner().Get<SkeletonAnimation>();
  if (animation != nullptr && animation->HasData()) animation->Skeleton().Draw(list, place, color);
}

}  // namespace kelpo
