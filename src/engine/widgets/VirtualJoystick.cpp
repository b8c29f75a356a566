#include "engine/widgets/VirtualJoystick.h"

#include <algorithm>
#include <utility>

#include "engine/picture/Affine.h"
#include "engine/stage/Clock.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {
namespace {

auto IsFinger(int finger) {
  return [finger](const Pointer& pointer) { return pointer.Finger == finger; };
}

}  // namespace

void VirtualJoystick::OnEnable() {
  _initialPosition = Background->AnchoredPosition;
  ShowBackground(false);
  // In the next frame, as the listeners to its events may not be active yet.
  Owner().Stage().Post([stick = Handle<SceneObject>(&Owner())] {
    if (stick) stick->Stage().The<Pointers>().PressWithRestingFingers(*stick);
  });
}

void VirtualJoystick::OnDisable() {
  _held.clear();
  Cancel();
}

void VirtualJoystick::Cancel() {
  GoBack();
  SetAxis({});
  SetIsHoldDeadZone(true);
  CancelEvent();
  DeactivateEvent();
}

// A finger that still holds the stick when IsInteract becomes true again goes on using it.
void VirtualJoystick::ChangeInteract() {
  if (!IsInteract) {
    SetAxis({});
    GoBack();
  } else if (!_held.empty()) {
    const Pointer last = _held.back();
    _dragBegan ? OnDrag(last) : OnPress(last);
  }
}

void VirtualJoystick::OnPress(const Pointer& pointer) {
  if (IsIgnored(pointer)) return;
  std::erase_if(_held, IsFinger(pointer.Finger));
  const bool isTakenOver = _dragBegan && !_held.empty();
  _held.push_back(pointer);
  if (isTakenOver) return OnDrag(pointer);
  _dragBegan = false;  // it is still set if the last finger was lifted while the stick was disabled
  if (!IsInteract) return;
  ActivateEvent();
  _pointerDownTime = Time().UnscaledTime;
  if (FixedStartPosition) {
    const Pull pull = PullOf(pointer.Position);
    if (!pull.IsInDeadZone) SetAxis(pull.Axis);
    MoveGrip(pull);
    _isHoldDeadZone |= !pull.IsInDeadZone;  // false until the first press, which must be reported, too
    SetIsHoldDeadZone(pull.IsInDeadZone);
  } else {
    MoveTo(*Background(), pointer.Position);
    MoveTo(*Grip(), pointer.Position);
  }
  _dragBegan = true;
  ShowBackground(true);
}

void VirtualJoystick::OnDrag(const Pointer& pointer) {
  if (IsIgnored(pointer)) return;
  const auto held = std::ranges::find_if(_held, IsFinger(pointer.Finger));
  if (held == _held.end()) return;
  *held = pointer;
  if (_held.back().Finger != pointer.Finger || !IsInteract || !_dragBegan) return;
  const Pull pull = PullOf(pointer.Position);
  SetAxis(pull.IsInDeadZone ? Vector2{} : pull.Axis);
  MoveGrip(pull);
  SetIsHoldDeadZone(pull.IsInDeadZone);
}

// The axis is reset after the events, so that their listeners still see it as it was at the release.
void VirtualJoystick::OnRelease(const Pointer& pointer) {
  if (IsIgnored(pointer)) return;
  std::erase_if(_held, IsFinger(pointer.Finger));
  if (!_held.empty()) return OnDrag(Pointer(_held.back()));
  if (pointer.IsCanceled) {
    ShowBackground(false);
    return Cancel();
  }
  const Pull pull = PullOf(pointer.Position);
  SetAxis(pull.Axis);
  SetIsHoldDeadZone(pull.IsInDeadZone);
  if (Time().UnscaledTime - _pointerDownTime <= TapDelay) TapEvent();
  pull.IsInDeadZone ? CancelEvent() : ApplyEvent();
  GoBack();
  _dragBegan = false;
  ShowBackground(false);
  SetAxis({});
  SetIsHoldDeadZone(true);
  DeactivateEvent();
}

VirtualJoystick::Pull VirtualJoystick::PullOf(Vector2 finger) {
  const auto center = Background->Owner().Transform().FlatPosition();
  const Vector2 delta = finger - center;
  const Vector2 direction = delta.Normalized();
  const float distance = delta.Magnitude();
  const float strength = Mathf::Clamp01((distance - DeadZoneRadius) / (GripMoveRadius - DeadZoneRadius));
  const Vector2 offset = direction * std::min(distance, GripMoveRadius());

  const bool isDraggedAlong = FollowToFinger && !FixedStartPosition;
  if (isDraggedAlong) MoveTo(*Background(), finger - offset);
  const float size = Affine::Of(Owner().Transform().ToWorld()).ScaleY();  // a small stick moves its grip less
  return {distance < DeadZoneRadius, direction * strength, isDraggedAlong ? finger : center + offset * size};
}

void VirtualJoystick::MoveGrip(const Pull& pull) {
  if (pull.IsInDeadZone) {
    Grip->Owner().Transform().LocalPosition = Background->Owner().Transform().LocalPosition;
  } else {
    MoveTo(*Grip(), pull.Grip);
  }
}

void VirtualJoystick::MoveTo(RectTransform& part, Vector2 position) {
  part.Owner().Transform().LocalPosition = Owner().Transform().ToWorld().FlatPointAt(position);
}

void VirtualJoystick::GoBack() {
  if (!Background) return;
  Background->AnchoredPosition = _initialPosition;
  if (Grip) Grip->Owner().Transform().LocalPosition = Background->Owner().Transform().LocalPosition;
}

void VirtualJoystick::ShowBackground(bool isShown) {
  if (AutoHideBackground) Background->Owner().SetActive(isShown);
}

void VirtualJoystick::SetAxis(Vector2 axis) {
  if (_axis == axis) return;  // true for almost equal ones, too
  _axis = axis;
  AxisEvent(axis);
}

void VirtualJoystick::SetIsHoldDeadZone(bool isHoldDeadZone) {
  if (std::exchange(_isHoldDeadZone, isHoldDeadZone) != isHoldDeadZone) HoldDeadZoneEvent(isHoldDeadZone);
}

}  // namespace kelpo
