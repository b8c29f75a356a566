#pragma once

#include "foundation/Vector2.h"

namespace kelpo {

class SceneObject;

// A finger that isn't one: holds a widget in its middle, and pulls it from there.
class HeldWidget {
 public:
  void Hold(SceneObject& widget, Vector2 pull = {});
  void Release(SceneObject& widget);

 private:
  int _finger = 0;  // 0: nothing holds it
  Vector2 _start, _pull;
};

}  // namespace kelpo
