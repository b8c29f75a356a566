#pragma once

#include "foundation/Vector2.h"

namespace kelpo {

class SceneObject;

// Simulates a finger for keys and the mouse: presses a widget in its middle and drags from there.
class SimulatedFinger {
 public:
  void Hold(SceneObject& widget, Vector2 pull = {});
  void Release(SceneObject& widget);

 private:
  int _finger = 0;  // 0: not held
  Vector2 _position;
};

}  // namespace kelpo
