#include "presentation/things/ObstacleView.h"

#include <fmt/format.h>

#include <algorithm>

#include "definitions/ObstacleDef.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/picture/SortingGroup.h"
#include "presentation/Pictures.h"

namespace kelpo {

void ObstacleView::OnStart() {
  const std::string atlas = fmt::format("atlases_scenes_{}_obstacles", Room->Id);
  ShowByPivot(*Picture, Asset<Sprite>(atlas + "/" + Kind->Name), Kind->Pivot);
}

void ObstacleView::OnReturningToGame() {
  Place().LocalPosition = Vector3(Model->Position());
  Place().LocalAngles = {0, 0, Model->Rotation};
  Place().LocalScale = {Model->Scale->x, Model->Scale->y, 1};
  // Sorted by its highest corner, so that a figure beside a long obstacle isn't drawn behind it.
  const Matrix place = Place().ToWorld();
  float depth = 0;
  for (const Vector2 corner : Kind->Polygon->Points)
    depth = std::max(depth, place.Point(corner).y - place.Origin.y);
  Object().GetOrAdd<SortingGroup>().SortingOffset = depth;
  PooledView::OnReturningToGame();
}

// Fades the obstacle while it covers the local player.
void ObstacleView::OnUpdate() {
  constexpr Vector2 Face{0, 0.8f};
  constexpr float Thin = 0.4f, Speed = 4;
  const Camera* camera = The<Painter>().MainCamera();
  if (camera == nullptr) return;
  const Vector2 self = camera->Focus();
  const bool isBefore = Place().FlatPosition().y < self.y && Picture->Bounds().Contains(self + Face);
  const float alpha =
      Mathf::MoveTowards(Picture->Color->a, isBefore ? Thin : 1, Place().Time().Delta * Speed);
  if (alpha != Picture->Color->a) Picture->Color = Color(1, 1, 1, alpha);
}

}  // namespace kelpo
