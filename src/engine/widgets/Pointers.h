#pragma once

#include <map>
#include <memory>

#include "engine/input/UserInput.h"
#include "engine/stage/Handle.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Canvas;
class SceneObject;
class Stage;

// Where a finger is.
struct Pointer {
  int Finger = 0;
  Vector2 Position{};  // on the canvas
  Vector2 Moved{};     // since the last call
};

// A component that can be pressed. The finger belongs to it until it is lifted, wherever it goes; the
// object that has such a component next above what was touched gets the press.
class IPressable {
 public:
  virtual ~IPressable() = default;
  virtual void OnPress(const Pointer&) {}
  virtual void OnRelease(const Pointer&) {}
  virtual void OnClick() {}                 // released where it was pressed
  virtual void OnHover(bool /*isOver*/) {}  // a finger that pressed it, or the free mouse, came or left
};

// A component that follows a finger. When something else was pressed, that loses the finger as soon
// as it has moved a little.
class IDraggable {
 public:
  virtual ~IDraggable() = default;
  virtual void OnDragBegin(const Pointer&) {}
  virtual void OnDrag(const Pointer&) = 0;
  virtual void OnDragEnd(const Pointer&) {}
};

class IScrollable {
 public:
  virtual ~IScrollable() = default;
  virtual void OnScroll(Vector2 steps) = 0;  // of the mouse wheel
};

// Brings fingers, the mouse among them, to the widgets that they touch.
class Pointers {
 public:
  explicit Pointers(Stage& stage);

  // A finger that nobody has, on a widget of your choice: keys use their widgets so.
  void Press(int finger, SceneObject& target, Vector2 position);
  void Move(int finger, Vector2 position);
  void Release(int finger);
  int NewFinger() { return --_lastFinger; }  // a number for it

  // What was touched last: a text field loses the keyboard when it is something else.
  SceneObject* LastPressed() const;

 private:
  struct Held {
    int Finger = 0;
    Handle<class Canvas> Canvas;  // none for a finger of a key
    Handle<SceneObject> Pressed;
    Handle<SceneObject> Dragged;
    Vector2 Start;
    Vector2 Position;
    bool IsOver = true;
    bool IsDragging = false;
  };

  void Update();
  void Take(const Touch& touch);
  void Begin(const Touch& touch);
  void Follow(const std::shared_ptr<Held>& held, Vector2 position, bool isOver);
  void Hover(SceneObject* object);
  bool IsOver(const Held& held, Vector2 pixel) const;
  std::shared_ptr<Held> Find(int finger) const;

  Stage& _stage;
  std::map<int, std::shared_ptr<Held>> _held;  // by finger
  int _lastFinger = UserInput::Mouse;
  Handle<SceneObject> _hovered;
  Handle<SceneObject> _lastPressed;
};

}  // namespace kelpo
