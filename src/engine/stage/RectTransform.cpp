#include "engine/stage/RectTransform.h"

#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

Rect RectTransform::ParentArea() const {
  const SceneObject* parent = Owner().Parent();
  const RectTransform* rect = parent == nullptr ? nullptr : parent->RectTransform();
  return rect == nullptr ? Rect{} : rect->_area;
}

Vector2 RectTransform::Anchor() const {
  const Rect parent = ParentArea();
  const Vector2 between = AnchorMin + (AnchorMax - AnchorMin) * Pivot;
  return parent.Min() + parent.Size() * between;
}

void RectTransform::Place() {
  const Vector2 size = ParentArea().Size() * (AnchorMax - AnchorMin) + SizeDelta;
  const Vector2 corner = -(size * Pivot);
  const Rect area{corner.x, corner.y, size.x, size.y};
  const bool hasChanged = !(area == _area);
  _area = area;

  const Vector2 position = Anchor() + AnchoredPosition;
  _isPlacing = true;
  Transform& transform = Owner().Transform();
  transform.LocalPosition = Vector3{position.x, position.y, transform.LocalPosition->z};
  _isPlacing = false;

  if (!hasChanged) return;
  for (const auto& child : Owner().Children()) {
    if (child->_rect != nullptr) child->_rect->Place();
  }
}

void RectTransform::FollowTransform() {
  if (!_isPlacing)
    AnchoredPosition.Store(static_cast<Vector2>(Owner().Transform().LocalPosition()) - Anchor());
}

void RectTransform::SetSize(Vector2 size) {
  SizeDelta = size - ParentArea().Size() * (AnchorMax - AnchorMin);
}

void RectTransform::Snap(Vector2 anchorMin, Vector2 anchorMax) {
  AnchorMin = anchorMin;
  AnchorMax = anchorMax;
  AnchoredPosition = SizeDelta = Vector2{};
}

void RectTransform::Pin(Vector2 point) {
  AnchorMin = AnchorMax = point;
  AnchoredPosition = {0, 0};
}

bool RectTransform::Contains(Vector2 worldPoint) const {
  const Matrix world = Owner().Transform().ToWorld();
  const Vector3 scale = world.Scale();
  return scale.x * scale.y != 0 && _area.Contains(world.FlatPointAt(worldPoint));
}

}  // namespace kelpo
