#pragma once

#include "engine/stage/RectTransform.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// Lets a finger scroll a content that is larger than its parent's rectangle. It doesn't clip: give the parent
// a ClipArea for that.
class ScrollView final : public Component, public IDraggable, public IScrollable {
 public:
  Field<Handle<RectTransform>> Content{this, "Content"};
  Field<bool> IsHorizontal{this, "IsHorizontal", false};
  Field<bool> IsVertical{this, "IsVertical", true};

  // Which part of the content is seen: (0, 0) is its lower left end, (1, 1) its upper right one.
  ComputedField<Vector2> Position{this, "Position", &ScrollView::GetPosition, &ScrollView::SetPosition};
  ComponentEvent<Vector2> Scrolled{this, "Scrolled"};  // with the new position

 private:
  void OnStart() override { _lastReported = GetPosition(); }
  void OnLateUpdate() override;
  bool StopGliding() override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer&) override { _isDragging = false; }
  void OnDisable() override { _isDragging = false; }  // a drag that ends while this is off isn't reported
  void OnScroll(Vector2 steps) override;

  Vector2 GetPosition() const;
  void SetPosition(Vector2 position);

  const RectTransform* View() const;  // the parent of the content; null when there is nothing to scroll
  Vector2 Overflow() const;           // how much larger than the view the content is
  Vector2 ViewCorner() const;         // the view's lower left corner, relative to the content's
  Vector2 ClampCorner(Vector2 corner) const;
  void Move(Vector2 offset);

  Vector2 _speed;
  Vector2 _dragged;  // in this frame
  Vector2 _lastReported;
  bool _isDragging = false;
};

}  // namespace kelpo
