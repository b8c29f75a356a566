#include "presentation/Pictures.h"

#include "engine/picture/SpriteRenderer.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot) {
  renderer.Sprite = sprite;
  const Rect area = sprite->Area();
  renderer.Owner().Transform().LocalPosition = -Vector3(area.Min() + area.Size() * pivot);
}

}  // namespace kelpo
