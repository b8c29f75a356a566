#include "presentation/MinimapIcon.h"

#include "engine/picture/SpriteRenderer.h"
#include "screens/hud/HudComponents.h"

namespace kelpo {

SceneObject& AddMinimapIcon(const AnyView& view, const std::shared_ptr<Sprite>& sprite, float scale,
                            int sortingOrder) {
  SceneObject& icon = view.Object().Scene().Add(sprite == nullptr ? "" : sprite->Name);
  icon.SetLayer(MainHUDMiniMapController::IconsLayer);
  icon.Transform().LocalScale = {scale, scale, scale};
  auto& renderer = icon.Add<SpriteRenderer>();
  renderer.Sprite = sprite;
  renderer.SortingOrder = 100 + sortingOrder;
  return icon;
}

}  // namespace kelpo
