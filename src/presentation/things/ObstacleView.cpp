#include "presentation/things/ObstacleView.h"

#include <fmt/format.h>

#include "definitions/ObstacleDef.h"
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
  PooledView::OnReturningToGame();
}

}  // namespace kelpo
