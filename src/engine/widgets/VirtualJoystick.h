#pragma once

#include <vector>

#include "engine/stage/RectTransform.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// A joystick on the screen. A finger drags its grip away from the middle of its background; the axis has the
// direction and strength of that. Grip and background are direct children. Radii are in the units of the
// canvas.
class VirtualJoystick final : public Component, public IPressable, public IDraggable {
 public:
  Field<bool> IsInteract{this, "IsInteract", true, &VirtualJoystick::ChangeInteract};  // reacts to presses
  // false: the stick jumps to the finger that presses it.
  Field<bool> FixedStartPosition{this, "FixedStartPosition", true};
  Field<float> DeadZoneRadius{this, "DeadZoneRadius", 50};     // inside, the axis is 0
  Field<float> GripMoveRadius{this, "GripMoveRadius", 250};    // from here on, the axis has length 1
  Field<bool> IgnoresMouse{this, "IgnoresMouse"};              // a MouseHold pulls it instead
  Field<float> TapDelay{this, "TapDelay", 0.2f};               // seconds; a longer press is no tap
  Field<bool> FollowToFinger{this, "FollowToFinger"};          // if not fixed: it follows a distant finger
  Field<bool> AutoHideBackground{this, "AutoHideBackground"};  // only shown while pressed
  Field<Handle<RectTransform>> Background{this, "Background"};
  Field<Handle<RectTransform>> Grip{this, "Grip"};

  ComputedField<Vector2> Axis{this, "Axis", &VirtualJoystick::GetAxis};  // its length is 0 to 1
  ComputedField<bool> IsHoldDeadZone{this, "IsHoldDeadZone", &VirtualJoystick::GetIsHoldDeadZone};

  ComponentEvent<Vector2> AxisEvent{this, "AxisEvent"};
  ComponentEvent<bool> HoldDeadZoneEvent{this, "HoldDeadZoneEvent"};
  ComponentEvent<> ActivateEvent{this, "ActivateEvent"};
  ComponentEvent<> TapEvent{this, "TapEvent"};        // released within TapDelay
  ComponentEvent<> ApplyEvent{this, "ApplyEvent"};    // released outside the dead zone
  ComponentEvent<> CancelEvent{this, "CancelEvent"};  // released inside
  ComponentEvent<> DeactivateEvent{this, "DeactivateEvent"};

 private:
  bool IsIgnored(const Pointer& pointer) const { return IgnoresMouse && pointer.Finger == UserInput::Mouse; }

  struct Pull {
    bool IsInDeadZone;
    Vector2 Axis;
    Vector2 Grip;  // in the world
  };

  void OnEnable() override;
  void OnDisable() override;
  void OnPress(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnRelease(const Pointer& pointer) override;

  Vector2 GetAxis() const { return _axis; }
  bool GetIsHoldDeadZone() const { return _isHoldDeadZone; }
  void SetAxis(Vector2 axis);
  void SetIsHoldDeadZone(bool isHoldDeadZone);
  void ChangeInteract();
  void Cancel();

  Pull PullOf(Vector2 finger);
  void MoveGrip(const Pull& pull);
  void MoveTo(RectTransform& part, Vector2 position);
  void GoBack();
  void ShowBackground(bool isShown);

  // The fingers that press it, as last reported. The last one pulls it; when that is lifted, the one before.
  std::vector<Pointer> _held;
  Vector2 _axis;
  bool _isHoldDeadZone = false;
  bool _dragBegan = false;
  Vector2 _initialPosition;  // the background's AnchoredPosition
  double _pointerDownTime = 0;
};

}  // namespace kelpo
