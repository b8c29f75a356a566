#include "presentation/GameCamera.h"

#include <algorithm>

#include "engine/motion/Motions.h"

namespace kelpo {

void GameCamera::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const GameCamera& it) { return it.PlayerView->Model->ZoomCameraOut; }).Do(&GameCamera::Zoom);
}

void GameCamera::Zoom(bool isOut) {
  const auto set = [camera = Handle(&*Camera)](float size) { camera->Size = size; };
  The<Motions>().Run(Object(), {MoveNumber(Camera->Size, CameraSize + (isOut ? 2 : 0), 1, set)});
}

void GameCamera::OnLateUpdate() {
  if (PlayerView == nullptr || !PlayerView->HasObject()) return;
  const Vector2 at = PlayerView->Place().FlatPosition();
  const float part = std::min(1.0f, 5 * Time().Delta);
  Place().SetPosition(Vector2::Lerp(Place().FlatPosition(), at, part));
}

}  // namespace kelpo
