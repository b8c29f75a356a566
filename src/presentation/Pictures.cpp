#include "presentation/Pictures.h"

#include "engine/picture/SpriteAtlas.h"
#include "engine/picture/SpriteRenderer.h"
#include "engine/stage/Scene.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "foundation/Rnd.h"

namespace kelpo {

void ShowByPivot(SpriteRenderer& renderer, const std::shared_ptr<const Sprite>& sprite, Vector2 pivot) {
  renderer.Sprite = sprite;
  const Rect area = sprite->Area();
  renderer.Owner().Transform().LocalPosition = -Vector3(area.Min() + area.Size() * pivot);
  if (sprite->Name.find("_GB") == std::string::npos) return;
  renderer.Mode = SpriteMode::Tiled;  // it only marks an area, and is never shown
  renderer.SetEnabled(false);
}

Mesh CreateQuad(Vector2 size, Vector2 pivot) {
  Mesh quad{.TextureCoordinates = {{0, 0}, {1, 0}, {0, 1}, {1, 1}}, .Triangles = {0, 2, 1, 2, 3, 1}};
  for (const Vector2 corner : quad.TextureCoordinates) quad.Points.push_back((corner - pivot) * size);
  return quad;
}

SpriteRenderer& CreateRectangleSprite(Scene& scene, std::shared_ptr<const Sprite> white) {
  auto& sheet = scene.Add("shadow").Add<SpriteRenderer>();
  sheet.Sprite = std::move(white);
  sheet.Color = Color(132 / 255.0f, 132 / 255.0f, 126 / 255.0f);
  sheet.SortingOrder = 100;
  return sheet;
}

std::shared_ptr<const Sprite> RandomSprite(const SpriteAtlas& atlas, Rnd& rnd) {
  const auto& sprites = atlas.Sprites();
  return sprites.at(static_cast<std::size_t>(rnd.InsideInterval(1, static_cast<int>(sprites.size()))));
}

}  // namespace kelpo
