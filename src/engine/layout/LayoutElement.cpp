#include "engine/layout/LayoutElement.h"

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"

namespace kelpo {

Vector2 LayoutElement::PreferredSize() const {
  const RectTransform* rect = Owner().RectTransform();
  const Vector2 own = rect == nullptr ? Vector2{} : rect->Size();
  const Vector2 size{Preferred->x < 0 ? own.x : Preferred->x, Preferred->y < 0 ? own.y : Preferred->y};
  return Vector2::Max(size, MinSize);
}

}  // namespace kelpo
