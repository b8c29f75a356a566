#include "ui/widgets/EffectSettings.h"

#include <algorithm>

#include "engine/stage/SceneObject.h"

namespace kelpo {

void BubbleGun::Shape() {
  auto* particles = Owner().GetBelow<ParticleSystem>(true);
  if (particles == nullptr) return;
  particles->Length = std::max(Length(), 0.1f);
  particles->Angle = std::max(Angle(), 1.0f);
}

void LaserGun::Shape() {
  if (!RayTransform() || !EndTransform()) return;
  const float length = std::max(Length(), 0.1f);
  if (auto* particles = RayTransform->Owner().Get<ParticleSystem>())
    particles->StartSize = Vector2{particles->StartSize->x, 0.2f / length};
  RayTransform->LocalScale = Vector3{length, RayTransform->LocalScale->y, length};
  const Vector3 end = EndTransform->LocalPosition;
  EndTransform->LocalPosition = Vector3{2 * length, end.y, end.z};
}

}  // namespace kelpo
