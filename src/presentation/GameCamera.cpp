#include "presentation/GameCamera.h"

#include "definitions/WeaponDef.h"
#include "engine/motion/Motions.h"
#include "engine/sound/SoundEngine.h"
#include "match/level/Match.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {

void GameCamera::OnStart() {
  _listener = &Object().Scene().Add("SoundListener");
  The<SoundEngine>().SetListener(_listener);
}

void GameCamera::Rules(ListenerContext& context) {
  const ViewRules rules(*this, context);
  rules(1, [](const GameCamera& it) { return it.PlayerView->Model->ZoomCameraOut(); }).Do(&GameCamera::Zoom);
  rules(2, [](const GameCamera& it) { return it.Match(); }).Do([this] { Camera->Size = CameraSize; });
}

void GameCamera::Zoom(bool isOut) {
  const BaseWeapon* weapon = isOut ? PlayerView->Model->CurrentWeapon() : nullptr;
  const float more = weapon != nullptr ? weapon->WeaponDef().ZoomOutSizeOnAim : 0;
  const auto set = [camera = Handle(&*Camera)](float size) { camera->Size = size; };
  The<Motions>().Run(Object(), {MoveNumber(Camera->Size, CameraSize + more, 1, set)});
}

void GameCamera::OnLateUpdate() {
  if (PlayerView == nullptr || !PlayerView->HasObject()) return;
  const Vector2 at = PlayerView->Place().FlatPosition();
  _listener->Transform().SetPosition(at);
  Camera->Followed = &PlayerView->Object();
  Place().SetPosition(Vector2::Lerp(Place().FlatPosition(), at, 5 * Time().Delta));
}

}  // namespace kelpo
