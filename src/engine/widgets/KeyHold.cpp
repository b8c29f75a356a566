#include "engine/widgets/KeyHold.h"

#include "engine/input/UserInput.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Canvas.h"

namespace kelpo {

void KeyHold::OnUpdate() {
  const UserInput& input = Owner().Stage().The<UserInput>();
  const bool isOnButton = NextAbove<Button>(&Owner()) != nullptr;
  const auto isHeld = [&](const std::string& key) {
    if (key.empty() || input.FocusedTextField) return false;
    if (isOnButton) return input.WasPressed(key) && !IsCovered();
    return input.WasPressed(key) || input.IsHeld(key);
  };
  const float right = static_cast<float>(isHeld(Right)) - static_cast<float>(isHeld(Left));
  const float up = static_cast<float>(isHeld(Up)) - static_cast<float>(isHeld(Down));
  const Vector2 pull = Vector2{right, up}.Normalized() * Reach;
  if (pull.Equals({}) && !isHeld(Key)) return _finger.Release(Owner());
  _finger.Hold(Owner(), pull);
}

// Returns true if a message box or another screen is above the widget.
bool KeyHold::IsCovered() const {
  const SceneObject* screen = NextAbove<Canvas>(&Owner());
  if (screen == nullptr) return false;
  const Canvas* canvas = screen->Get<Canvas>();
  const Vector2 pixel = canvas->ToScreen(Owner().Transform().FlatPosition());
  const Canvas* uppermost = Owner().Stage().The<Canvases>().Find(pixel).Canvas;
  return uppermost != nullptr && uppermost->Order > canvas->Order;
}

}  // namespace kelpo
