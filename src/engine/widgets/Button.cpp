#include "engine/widgets/Button.h"

#include "engine/motion/Motions.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"

namespace kelpo {

void Button::Show() {
  Graphic* target = Target ? Target().Get() : Owner().Get<Graphic>();
  if (target == nullptr) return;
  target->Shade = !IsInteractable         ? Colors->Disabled
                  : _isPressed && _isOver ? Colors->Pressed
                  : _isPressed || _isOver ? Colors->Highlighted
                                          : Colors->Normal;
}

void Button::Grow(float scale) {
  auto& motions = Owner().Stage().The<Motions>();
  motions.Stop(_growth);
  _growth = motions.Run(*this, {ScaleTo(Owner(), Vector3{scale, scale, 1}, 0.1f)});
}

void Button::OnDisable() {
  if (_isPressed) {
    Owner().Stage().The<Motions>().Stop(_growth);
    Owner().Transform().LocalScale = Vector3::One;
  }
  _isPressed = _isOver = false;
  Show();
}

void Button::OnPress(const Pointer&) {
  _isPressed = _isOver = true;
  Show();
  if (IsInteractable) Grow(1.06f);
}

void Button::OnRelease(const Pointer&) {
  _isPressed = false;
  Show();
  Grow(1);
}

void Button::OnHover(bool isOver) {
  _isOver = isOver;
  Show();
}

void Button::OnClick() {
  if (IsInteractable) Clicked();
}

}  // namespace kelpo
