#include "engine/widgets/SimulatedFinger.h"

#include <utility>

#include "engine/stage/RectTransform.h"
#include "engine/stage/SceneObject.h"
#include "engine/stage/Stage.h"
#include "engine/stage/Transform.h"
#include "engine/widgets/Pointers.h"

namespace kelpo {

void SimulatedFinger::Hold(SceneObject& widget, Vector2 pull) {
  Pointers& pointers = widget.Stage().The<Pointers>();
  if (_finger == 0) {
    const RectTransform* rect = widget.RectTransform();
    const Vector2 middle = rect == nullptr ? Vector2{} : rect->Area().Center();
    _start = static_cast<Vector2>(widget.Transform().ToWorld().Point(middle));
    _pull = {};
    _finger = pointers.NewFinger();
    pointers.Press(_finger, widget, _start);
  }
  if (!std::exchange(_pull, pull).Equals(pull)) pointers.Move(_finger, _start + pull);
}

void SimulatedFinger::Release(SceneObject& widget) {
  if (_finger != 0) widget.Stage().The<Pointers>().Release(std::exchange(_finger, 0));
}

}  // namespace kelpo
