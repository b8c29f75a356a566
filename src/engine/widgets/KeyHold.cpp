#include "engine/widgets/KeyHold.h"

#include <utility>

#include "engine/input/UserInput.h"
#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

void KeyHold::OnUpdate() {
  Stage& stage = Owner().Stage();
  const UserInput& input = stage.The<UserInput>();
  const auto isHeld = [&](const std::string& key) {
    return !key.empty() && !input.Typist && input.IsHeld(key);
  };
  const float right = static_cast<float>(isHeld(Right)) - static_cast<float>(isHeld(Left));
  const float up = static_cast<float>(isHeld(Up)) - static_cast<float>(isHeld(Down));
  const Vector2 pull = Vector2{right, up}.Normalized() * Reach;
  if (pull.Equals({}) && !isHeld(Key)) return Release();

  Pointers& pointers = stage.The<Pointers>();
  const RectTransform* rect = Owner().RectTransform();
  const Vector2 middle = rect == nullptr ? Vector2{} : rect->Area().Center();
  const auto start = static_cast<Vector2>(Owner().Transform().ToWorld().Point(middle));
  if (_finger == 0) {
    _finger = pointers.NewFinger();
    _pull = {};
    pointers.Press(_finger, Owner(), start);
  }
  if (!std::exchange(_pull, pull).Equals(pull)) pointers.Move(_finger, start + pull);
}

void KeyHold::Release() {
  if (_finger != 0) Owner().Stage().The<Pointers>().Release(std::exchange(_finger, 0));
}

}  // namespace kelpo
