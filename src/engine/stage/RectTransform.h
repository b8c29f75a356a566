#pragma once

#include "engine/stage/Component.h"
#include "foundation/Rect.h"
#include "foundation/Vector2.h"

namespace kelpo {

// A rectangle that hangs on the one of its parent. The anchors are points of that rectangle, from
// (0, 0), its lower left corner, to (1, 1): the own rectangle spans them and is larger by SizeDelta.
// The pivot is a point of the own rectangle in the same way. It stands AnchoredPosition away from
// the anchors, and is where the object's transform is.
//
// Everything is up to date at once: setting a size moves all that hangs on it, and moving the
// transform sets AnchoredPosition.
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
  void Pin(Vector2 point);  // hangs on it, as large as it is

  bool Contains(Vector2 worldPoint) const;

 private:
  friend class SceneObject;
  friend class Transform;

  Rect ParentArea() const;
  Vector2 Anchor() const;  // the point that AnchoredPosition counts from, beside the parent
  void Place();
  void FollowTransform();

  Rect _area;
  bool _isPlacing = false;
};

}  // namespace kelpo
