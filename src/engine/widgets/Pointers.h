#pragma once

#include <map>
#include <memory>

#include "engine/input/UserInput.h"
#include "engine/stage/Handle.h"
#include "engine/widgets/LastTap.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Canvas;
class SceneObject;
class Stage;

// The position of a finger.
struct Pointer {
  int Finger = 0;
  Vector2 Position{};       // on the canvas
  Vector2 Moved{};          // since the last call
  bool IsCanceled = false;  // not lifted by the player: the window has lost the focus
};

// A component that can be pressed. A press goes to the touched object, or to the nearest one above it with
// such a component. That object keeps the finger until it is lifted, wherever it goes.
class IPressable {
 public:
  virtual ~IPressable() = default;
  virtual void OnPress(const Pointer&) {}
  virtual void OnRelease(const Pointer&) {}
  virtual void OnClick() {}                 // released over the pressed object
  virtual void OnHover(bool /*isOver*/) {}  // the mouse, or the finger that presses it, has entered or left
};

// Returns true if a press at this point of the screen goes to the object.
bool IsPressableAt(const Handle<SceneObject>& object, Vector2 pixel);

// A component that can be dragged. If the finger has pressed another object, such as a button in a list, that
// object loses the finger once it has moved a little.
class IDraggable {
 public:
  virtual ~IDraggable() = default;
  // A finger touches it. Stops what still glides, and returns true if anything did: this touch then presses
  // nothing in it.
  virtual bool StopGliding() { return false; }
  virtual void OnDrag(const Pointer&) = 0;
  virtual void OnDragEnd(const Pointer&) {}
};

class IScrollable {
 public:
  virtual ~IScrollable() = default;
  virtual void OnScroll(Vector2 steps) = 0;  // of the mouse wheel
};

// Passes the events of fingers and mouse on to the widgets that they touch.
class Pointers {
 public:
  explicit Pointers(Stage& stage);

  // Simulates a finger on a given widget, so that keys can control it.
  void Press(int finger, SceneObject& target, Vector2 position);
  void Move(int finger, Vector2 position);
  void Release(int finger, bool isCanceled = false);
  int NewFinger() { return --_lastFinger; }  // an unused number for a simulated finger

  // For an object that has just appeared. It is pressed by the fingers that hold it since it was active last,
  // and by those that rest on it and hold nothing else.
  void PressWithRestingFingers(SceneObject& object);

  // The object that was touched last. A text field loses the keyboard when it's another one.
  SceneObject* LastPressed() const;

 private:
  struct Held {
    int Finger = 0;
    Handle<class Canvas> Canvas;  // null for a simulated finger
    Handle<SceneObject> Pressed;
    Handle<SceneObject> Dragged;
    Vector2 Start;
    Vector2 Position;
    bool IsOver = true;
    bool IsDragging = false;
  };

  void Update();
  void Process(const Touch& touch);
  void Begin(const Touch& touch);
  void Follow(const std::shared_ptr<Held>& held, Vector2 position, bool isOver);
  void Hover(SceneObject* object);
  std::shared_ptr<Held> Find(int finger) const;

  Stage& _stage;
  std::map<int, std::shared_ptr<Held>> _held;  // by finger
  LastTap _lastTap;
  int _lastFinger = UserInput::Mouse;
  Handle<SceneObject> _hovered;
  Handle<SceneObject> _lastPressed;
};

}  // namespace kelpo
