#include "engine/widgets/SimulatedFinger.h"

#include <utility>

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

// The widget moves when the window's size changes, and the finger with it.
void SimulatedFinger::Hold(SceneObject& widget, Vector2 pull) {
  Pointers& pointers = widget.Stage().The<Pointers>();
  const RectTransform* rect = widget.RectTransform();
  const Vector2 middle = rect == nullptr ? Vector2{} : rect->Area().Center();
  const auto start = static_cast<Vector2>(widget.Transform().ToWorld().Point(middle));
  if (_finger == 0) {
    _finger = pointers.NewFinger();
    _position = start;
    pointers.Press(_finger, widget, start);
  }
  const Vector2 position = start + pull;
  if (!std::exchange(_position, position).Equals(position)) pointers.Move(_finger, position);
}

void SimulatedFinger::Release(SceneObject& widget) {
  if (_finger == 0) return;
  Stage& stage = widget.Stage();
  stage.The<Pointers>().Release(std::exchange(_finger, 0), stage.The<UserInput>().IsCanceled());
}

}  // namespace kelpo
