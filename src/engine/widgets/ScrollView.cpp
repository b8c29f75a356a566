#include "engine/widgets/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Transform.h"

namespace kelpo {

namespace {

constexpr float WheelStep = 160;
constexpr float Agility = 20;       // how fast the speed follows the finger
constexpr float SlowDown = 0.135f;  // what is left of the speed after a second
constexpr float ComeBack = 12;      // how fast a content returns that was pulled beyond its end
constexpr float SeenSpeed = 50;     // below it, the content looks as if it stood still

}  // namespace

const RectTransform* ScrollView::View() const {
  const SceneObject* parent = Content ? Content->Owner().Parent() : nullptr;
  return parent == nullptr ? nullptr : parent->RectTransform();
}

Vector2 ScrollView::Overflow() const { return Content->Size() - View()->Size(); }

Vector2 ScrollView::ViewCorner() const {
  const auto place = static_cast<Vector2>(Content->Owner().Transform().LocalPosition());
  return View()->Area().Min() - (place + Content->Area().Min());
}

// A content that is smaller than the view stays at the upper left.
Vector2 ScrollView::ClampCorner(Vector2 corner) const {
  const Vector2 overflow = Overflow();
  return {std::clamp(corner.x, 0.0f, std::max(overflow.x, 0.0f)),
          std::clamp(corner.y, std::min(overflow.y, 0.0f), overflow.y)};
}

Vector2 ScrollView::GetPosition() const {
  if (View() == nullptr) return {0, 1};
  const Vector2 overflow = Overflow(), corner = ViewCorner();
  return {overflow.x > 0 ? corner.x / overflow.x : 0, overflow.y > 0 ? corner.y / overflow.y : 1};
}

void ScrollView::SetPosition(Vector2 position) {
  if (View() == nullptr) return;
  _speed = {};
  const Vector2 overflow = Overflow();
  Move(ViewCorner() - Vector2{std::max(overflow.x, 0.0f) * position.x,
                              overflow.y > 0 ? overflow.y * position.y : overflow.y});
}

void ScrollView::Move(Vector2 offset) {
  if (!IsHorizontal) offset.x = 0;
  if (!IsVertical) offset.y = 0;
  if (!offset.Equals({})) Content->AnchoredPosition = Content->AnchoredPosition + offset;
}

bool ScrollView::StopGliding() {
  const Vector2 speed = Vector2::Abs(std::exchange(_speed, {}));
  return (IsHorizontal && speed.x > SeenSpeed) || (IsVertical && speed.y > SeenSpeed);
}

// Beyond its end, the content moves less than the finger.
void ScrollView::OnDrag(const Pointer& pointer) {
  if (View() == nullptr) return;
  _isDragging = true;
  const Vector2 beyond = Vector2::Abs(ViewCorner() - ClampCorner(ViewCorner()));
  _dragged += pointer.Moved * Vector2{beyond.x > 0 ? 0.4f : 1, beyond.y > 0 ? 0.4f : 1};
}

void ScrollView::OnScroll(Vector2 steps) {
  if (View() == nullptr) return;
  if (!IsVertical) steps.x -= steps.y;  // most wheels turn only one way
  _speed = {};
  Move(ViewCorner() - ClampCorner(ViewCorner() + steps * WheelStep));
}

void ScrollView::OnLateUpdate() {
  if (View() == nullptr) return;
  const float seconds = Time().UnscaledDelta;
  if (_isDragging || !_dragged.Equals({})) {  // the finger may have moved and left in the same frame
    const Vector2 offset = std::exchange(_dragged, {});
    Move(offset);
    if (seconds > 0) _speed = Vector2::Lerp(_speed, offset / seconds, 1 - std::exp(-Agility * seconds));
  } else {
    const Vector2 beyond = ViewCorner() - ClampCorner(ViewCorner());
    if (!beyond.Equals({})) _speed = {};
    Move(_speed * seconds + beyond * (1 - std::exp(-ComeBack * seconds)));
    _speed *= std::pow(SlowDown, seconds);
  }

  const Vector2 position = GetPosition();
  if (!(std::exchange(_lastReported, position) == position)) Scrolled(position);
}

}  // namespace kelpo
