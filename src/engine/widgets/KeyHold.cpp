#include "engine/widgets/KeyHold.h"

#include "engine/input/UserInput.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/widgets/Button.h"

namespace kelpo {

void KeyHold::OnUpdate() {
  const UserInput& input = Owner().Stage().The<UserInput>();
  const bool isButton = Owner().Get<Button>() != nullptr;
  const auto isHeld = [&](const std::string& key) {
    if (key.empty() || input.FocusedTextField) return false;
    return input.WasPressed(key) || (input.IsHeld(key) && !isButton);
  };
  const float right = static_cast<float>(isHeld(Right)) - static_cast<float>(isHeld(Left));
  const float up = static_cast<float>(isHeld(Up)) - static_cast<float>(isHeld(Down));
  const Vector2 pull = Vector2{right, up}.Normalized() * Reach;
  if (pull.Equals({}) && !isHeld(Key)) return _finger.Release(Owner());
  _finger.Hold(Owner(), pull);
}

}  // namespace kelpo
