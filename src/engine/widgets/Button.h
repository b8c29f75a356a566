#pragma once

#include <cstdint>

#include "engine/widgets/Graphic.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// The colours by which a button's picture is multiplied in each state.
struct ButtonColors {
  Color Normal = Color::White;
  Color Highlighted{0.93f, 0.93f, 0.93f};
  Color Pressed{0.85f, 0.85f, 0.85f};
  Color Disabled{0.6f, 0.6f, 0.6f, 0.6f};

  void Members(auto&& member) {
    member("Normal", Normal), member("Highlighted", Highlighted);
    member("Pressed", Pressed), member("Disabled", Disabled);
  }
  friend bool operator==(const ButtonColors&, const ButtonColors&) = default;
};

// While it is pressed, the button is darker and slightly larger. It doesn't shrink, as a press at its edge
// would then end beside it. Only for objects with a scale of 1.
class Button final : public Component, public IPressable {
 public:
  Field<bool> IsInteractable{this, "IsInteractable", true, &Button::Show};
  Field<ButtonColors> Colors{this, "Colors", {}, &Button::Show};
  Field<Handle<Graphic>> Target{this, "Target"};  // gets the colours; null: the graphic on the same object
  ComponentEvent<> Clicked{this, "Clicked"};

 private:
  void OnEnable() override { Show(); }
  void OnDisable() override;
  void OnPress(const Pointer&) override;
  void OnRelease(const Pointer&) override;
  void OnHover(bool isOver) override;
  void OnClick() override;
  void Show();
  void Grow(float scale);

  std::uint64_t _growth = 0;
  bool _isPressed = false;
  bool _isOver = false;
};

}  // namespace kelpo
