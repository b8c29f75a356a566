#pragma once

#include <cstddef>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/stage/Component.h"
#include "foundation/Vector2.h"

namespace kelpo {

class Stage;

enum class TouchPhase { Began, Moved, Stationary, Ended, Canceled };

// A finger on the screen; the mouse is one more while its button is held.
struct Touch {
  int Finger = 0;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position{};  // in pixels, from the lower left corner of the screen
};

// What fingers, mouse and keyboard do. The application tells it, or a test; a frame shows all that
// came since the last one. Keys go by what an English keyboard has in their place: "W", "Left", "Space",
// "Return".
class UserInput {
 public:
  static constexpr int Mouse = -1;  // the number of its finger

  explicit UserInput(Stage& stage);

  void SetTouch(const Touch& touch) { _coming.Touches.push_back(touch); }
  void SetMouse(Vector2 position) { _coming.MousePosition = position; }  // with or without a button
  void Scroll(Vector2 steps) { _coming.Wheel += steps; }
  void SetKey(std::string key, bool isHeld) { _coming.Keys.push_back({std::move(key), isHeld}); }
  void ReleaseAll();  // fingers and keys
  void Type(std::string_view text) { _coming.Text += text; }

  // Of this frame. A finger may come and go within one.
  struct KeyChange {
    std::string Key;
    bool IsHeld;
    bool IsRepeated = false;  // it was held before
  };
  const std::vector<Touch>& TouchChanges() const { return _now.Touches; }
  const std::vector<KeyChange>& KeyChanges() const { return _now.Keys; }
  const std::string& Text() const { return _now.Text; }
  Vector2 Wheel() const { return _now.Wheel; }
  Vector2 MousePosition() const { return _now.MousePosition; }

  // Every finger that is or was on the screen in this frame, in its last phase.
  const std::vector<Touch>& Touches() const { return _touches; }
  bool IsHeld(std::string_view key) const { return _held.find(key) != _held.end(); }
  bool WasPressed(std::string_view key) const;
  bool HasNewTouch() const;

  Handle<Component> Typist;        // has the keyboard for a text: keys are no buttons then
  bool HasScreenKeyboard = false;  // it is open; the application knows

 private:
  struct News {
    std::vector<Touch> Touches;
    std::vector<KeyChange> Keys;
    std::string Text;
    Vector2 Wheel;
    Vector2 MousePosition;
  };

  void BeginFrame();

  News _coming;
  News _now;
  std::vector<Touch> _touches;
  std::set<std::string, std::less<>> _held;
};

}  // namespace kelpo
