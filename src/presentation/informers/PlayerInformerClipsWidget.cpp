#include "presentation/informers/PlayerInformerClipsWidget.h"

#include <algorithm>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void PlayerInformerClipsWidget::Shake() {
  if (_shakeLeft <= 0) _shakeLeft = ShakeDuration;
}

void PlayerInformerClipsWidget::OnUpdate() {
  if (FilledClipsCount > 1 || _shakeLeft <= 0) return;
  _shakeLeft -= std::min(Time().Delta, _shakeLeft);
  const float part = Mathf::SmoothStep(0, 1, Mathf::PingPong(_shakeLeft / ShakePeriod, 1));
  Place(part * ShakeAngle - ShakeAngle / 2, ShakeOffset * (part - 0.5f));
}

void PlayerInformerClipsWidget::Place(float angle, Vector2 offset) {
  Transform& place = Owner().Transform();
  place.LocalAngles = {0, 0, angle};
  place.LocalPosition = offset;
}

void PlayerInformerClipsWidget::Show() {
  ClipsCount.Store(std::clamp(ClipsCount(), 1, 64));
  FilledClipsCount.Store(std::clamp(FilledClipsCount(), 0.0f, 64.0f));
  if (FilledClipsCount > 1 || !IsStandardWeapon) Place(0, {});

  const auto clips = static_cast<float>(ClipsCount);
  for (SpriteRenderer* it : {StandardFill().Get(), UltimateFill().Get(), Background().Get()}) {
    it->Properties.ClipsCount = 4 * clips;
    it->Properties.FilledClipsCount = it == Background().Get() ? clips : FilledClipsCount();
    it->Properties.EmptyClipColor = EmptyClipColor;
  }
  const bool isEmpty = IsStandardWeapon && FilledClipsCount < 1;
  Background->Properties.MainColor = isEmpty ? BackgroundEmptyColor : BackgroundNormalColor;
  StandardFill->Owner().SetActive(IsStandardWeapon);
  UltimateFill->Owner().SetActive(!IsStandardWeapon);
}

}  // namespace kelpo
