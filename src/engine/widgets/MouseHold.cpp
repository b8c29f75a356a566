#include "engine/widgets/MouseHold.h"

#include <algorithm>

#include "engine/input/UserInput.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Graphic.h"
#include "engine/widgets/VirtualJoystick.h"

namespace kelpo {
namespace {

// Returns the position of the figure that the camera follows, from which the player aims. After a respawn,
// the camera takes a moment to reach it. Until then, the result is close to the middle of the screen:
// otherwise, players who hold the mouse button would shoot back towards the place where they died.
Vector2 StartOfAim(const Camera& camera) {
  constexpr float Lead = 1;  // running players are less than this ahead of the camera
  const Vector2 middle = camera.Owner().Transform().FlatPosition();
  return middle + Vector2::ClampMagnitude(camera.Focus() - middle, Lead);
}

}  // namespace

// The button may be held already; IsHeld checks that.
void MouseHold::OnEnable() { _isButtonHeld = IsFree(Owner().Stage().The<UserInput>().MousePosition()); }

void MouseHold::OnUpdate() { IsHeld() ? _finger.Hold(Owner(), Pull()) : _finger.Release(Owner()); }

bool MouseHold::IsHeld() {
  Stage& stage = Owner().Stage();
  const UserInput& input = stage.The<UserInput>();
  if (!Key->empty()) return !input.FocusedTextField && (input.IsHeld(Key()) || input.WasPressed(Key()));
  bool wasPressed = false;  // the button may have been released in the same frame
  for (const Touch& touch : input.TouchChanges()) {
    if (touch.Finger != UserInput::Mouse || touch.Phase == TouchPhase::Moved) continue;
    _isButtonHeld = touch.Phase == TouchPhase::Began && IsFree(touch.Position);
    wasPressed |= _isButtonHeld;
  }
  // The button may also have been released while this component was off.
  const auto isMouse = [](const Touch& touch) {
    return touch.Finger == UserInput::Mouse && touch.Phase < TouchPhase::Ended;
  };
  _isButtonHeld = _isButtonHeld && std::ranges::any_of(input.Touches(), isMouse);
  return _isButtonHeld || wasPressed;
}

bool MouseHold::IsFree(Vector2 pixel) const {
  const Graphic* widget = Owner().Stage().The<Canvases>().Find(pixel).Graphic;
  if (widget == nullptr || widget->Owner().IsWithin(Owner())) return true;
  const auto* stick = widget->Owner().Get<VirtualJoystick>();
  return stick != nullptr && stick->IgnoresMouse;
}

Vector2 MouseHold::Pull() const {
  Stage& stage = Owner().Stage();
  const Camera* camera = stage.The<Painter>().MainCamera();
  const auto* stick = Owner().Get<VirtualJoystick>();
  if (camera == nullptr || stick == nullptr) return {};
  const Vector2 pointed = camera->FromScreen(stage.The<UserInput>().MousePosition());
  const Vector2 target = Height > 0 ? pointed - Vector2{0, Height} - camera->TargetShift : pointed;
  const Vector2 away = target - StartOfAim(*camera);
  const float part = Mathf::Clamp01(away.Magnitude() / Distance);
  return away.Normalized() * Mathf::Lerp(stick->DeadZoneRadius, stick->GripMoveRadius, part);
}

}  // namespace kelpo
