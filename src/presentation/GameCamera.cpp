#include "presentation/GameCamera.h"

#include "definitions/WeaponDef.h"
#include "engine/input/UserInput.h"
#include "engine/motion/Motions.h"
#include "engine/sound/SoundEngine.h"
#include "match/level/Match.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/enemies/EnemyView.h"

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
  // Gradually, so that the aim doesn't jump from one enemy to the next.
  Camera->TargetShift = Vector2::MoveTowards(Camera->TargetShift, TargetShift(), 10 * Time().Delta);
}

// Of the enemy that the mouse points at. Around its picture, the shift decreases. So it does close to the
// player, who hits whatever is there in any direction.
Vector2 GameCamera::TargetShift() const {
  constexpr float Outside = 1.5f;
  const Vector2 pointed = Camera->FromScreen(The<UserInput>().MousePosition());
  const EnemyView* target = nullptr;
  float nearest = Outside;
  for (const EnemyView* enemy : Node->Domain->All<EnemyView>()) {
    if (enemy->Model == nullptr || !enemy->Model->CanReceiveDamage()) continue;
    const float distance = enemy->DistanceTo(pointed);
    if (distance >= nearest) continue;
    nearest = distance;
    target = enemy;
  }
  if (target == nullptr) return {};
  const float way = Vector2::Distance(target->Place().FlatPosition(), PlayerView->Place().FlatPosition());
  return target->Shift() * Mathf::Clamp01(2 * (Outside - nearest)) * Mathf::Clamp01(2 * way - 1);
}

}  // namespace kelpo
