#include "engine/widgets/Button.h"

#include "engine/stage/SceneObject.h"

namespace kelpo {

void Button::Show() {
  Graphic* target = Target ? Target().Get() : Owner().Get<Graphic>();
  if (target == nullptr) return;
  target->Shade = !IsInteractable         ? Colors->Disabled
                  : _isPressed && _isOver ? Colors->Pressed
                  : _isPressed || _isOver ? Colors->Highlighted
                                          : Colors->Normal;
}

void Button::OnDisable() {
  _isPressed = _isOver = false;
  Show();
}

void Button::OnPress(const Pointer&) {
  _isPressed = _isOver = true;
  Show();
}

void Button::OnRelease(const Pointer&) {
  _isPressed = false;
  Show();
}

void Button::OnHover(bool isOver) {
  _isOver = isOver;
  Show();
}

void Button::OnClick() {
  if (IsInteractable) Clicked();
}

}  // namespace kelpo
