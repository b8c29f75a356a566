#include "ui/widgets/PlaceWidgets.h"

namespace kelpo {

void MoveInParentWidget::UpdatePosition() {
  const SceneObject* parent = Owner().Parent();
  const RectTransform* area = parent == nullptr ? nullptr : parent->RectTransform();
  if (area == nullptr) return;
  const bool isAcross = AxisType == MoveInParentAxisType::Horizontal;  // vertical amounts count from the top
  const int axis = isAcross ? 0 : 1;
  const float size = area->Size()[axis], unit = PaddingsInPercents ? size : 1;
  const float low = unit * (isAcross ? BeginPadding : EndPadding);
  const float high = size - unit * (isAcross ? EndPadding : BeginPadding);
  const float way = std::clamp(Amount(), 0.0f, 1.0f);

  Vector3 place = Owner().Transform().LocalPosition;
  (isAcross ? place.x : place.y) =
      area->Area().Min()[axis] + std::min(std::max(size * (isAcross ? way : 1 - way), low), high);
  Owner().Transform().LocalPosition = place;
}

}  // namespace kelpo
