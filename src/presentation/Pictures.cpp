#include "presentation/Pictures.h"

#include "engine/picture/SpriteAtlas.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "foundation/Rnd.h"

namespace kelpo {

void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot) {
  renderer.Sprite = sprite;
  const Rect area = sprite->Area();
  renderer.Owner().Transform().LocalPosition = -Vector3(area.Min() + area.Size() * pivot);
  if (sprite->Name.find("_GB") == std::string::npos) return;
  renderer.Mode = SpriteMode::Tiled;  // only marks an area
  renderer.SetEnabled(false);
}

std::shared_ptr<const Sprite> AnyOf(const SpriteAtlas& atlas, Rnd& rnd) {
  const auto& sprites = atlas.Sprites();
  return sprites.at(static_cast<std::size_t>(rnd.InsideInterval(1, static_cast<int>(sprites.size()))));
}

}  // namespace kelpo
