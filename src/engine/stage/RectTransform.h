#pragma once

#include "engine/stage/Component.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A rectangle that is placed relative to its parent's. AnchorMin and AnchorMax are points of the parent's
// rectangle, from (0, 0), its lower left corner, to (1, 1): the own rectangle spans them and is larger by
// SizeDelta. Pivot is a point of the own rectangle, given in the same way. It is AnchoredPosition away from
// the anchors, and is the position of the object's transform.
//
// Changes take effect at once: a new size updates all rectangles below it, and moving the transform sets
// AnchoredPosition.
class RectTransform final : public Component {
 public:
  Field<Vector2> AnchorMin{this, "AnchorMin", {0.5f, 0.5f}, &RectTransform::Place};
  Field<Vector2> AnchorMax{this, "AnchorMax", {0.5f, 0.5f}, &RectTransform::Place};
  Field<Vector2> Pivot{this, "Pivot", {0.5f, 0.5f}, &RectTransform::Place};
  Field<Vector2> AnchoredPosition{this, "AnchoredPosition", {0, 0}, &RectTransform::Place};
  Field<Vector2> SizeDelta{this, "SizeDelta", {100, 100}, &RectTransform::Place};

  // In the object's own space, where the pivot is (0, 0).
  const Rect& Area() const { return _area; }
  Vector2 Size() const { return _area.Size(); }
  void SetSize(Vector2 size);  // with the anchors as they are

  void Snap(Vector2 anchorMin, Vector2 anchorMax);  // fills what is between these points of its parent
  void Cover() { Snap({0, 0}, {1, 1}); }
  void Pin(Vector2 point);  // anchors it to one point of its parent, with the size SizeDelta

  bool Contains(Vector2 worldPoint) const;

 private:
  friend class SceneObject;
  friend class Transform;

  Rect ParentArea() const;
  Vector2 Anchor() const;  // the origin of AnchoredPosition, in the parent's space
  void Place();
  void FollowTransform();

  Rect _area;
  bool _isPlacing = false;
};

}  // namespace kelpo
