#pragma once

#include "engine/stage/Handle.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Canvas;
class SceneObject;
class Stage;

// The last tap on the screen. Players who tap several times quickly mean the first button. So if the first
// tap has opened or closed a screen, the next ones at the same place press nothing for a moment.
class LastTap {
 public:
  explicit LastTap(Stage& stage) : _stage(stage) {}

  void Set(const Handle<SceneObject>& pressed, Vector2 pixel);  // call it when a tap ends
  void Update();                                                // call it once per frame

  // Call it when a tap begins. Returns true if that tap must press nothing: the player didn't mean the button
  // that is under the finger now.
  bool Absorb(Vector2 pixel, const Canvas& canvas);

 private:
  double StartOfFrame() const;
  bool IsRecent() const;
  bool IsLoading() const;  // the screen at the place of the tap has nothing to press

  Stage& _stage;
  Handle<SceneObject> _pressed;
  Vector2 _pixel;
  // Unscaled times. While the tap loads a screen, both move on.
  double _opened = -10;  // when players could press what it has opened
  double _end = -10;     // of this tap, or when the last quick one followed
};

}  // namespace kelpo
