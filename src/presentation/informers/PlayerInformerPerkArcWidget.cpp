#include "presentation/informers/PlayerInformerPerkArcWidget.h"

#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"
#include "presentation/shapes/Bezier2.h"

namespace kelpo {

void PlayerInformerPerkArcWidget::SetupPerkArc(float distance, float radius, const Color& color) {
  _distance = distance;
  if (!Area->Sprite) return;
  Area->Color = color;
  const float scale = 2 * radius / Area->Sprite->Size().x;
  Area->Owner().Transform().LocalScale = {scale, scale, 1};
  Line->StartColor = Line->EndColor = Color(color.r, color.g, color.b, 0.4f);
}

void PlayerInformerPerkArcWidget::UpdateArc(Vector2 axis) {
  const Vector2 end = axis * _distance;
  Line->Points = PerkCurve({}, end).Points(BezierSpacing);
  Area->Owner().Transform().LocalPosition = end;
}

}  // namespace kelpo
