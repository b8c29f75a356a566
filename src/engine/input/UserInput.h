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

// A finger on the screen. The mouse counts as one while its button is held.
struct Touch {
  int Finger = 0;
  TouchPhase Phase = TouchPhase::Began;
  Vector2 Position{};  // in pixels, from the lower left corner of the screen
};

// The input from fingers, mouse and keyboard. The application (or a test) reports events; each frame shows
// those that came since the last one. Keys are named by their position, as on an English keyboard: "W",
// "Left", "Space", "Return".
class UserInput {
 public:
  static constexpr int Mouse = -1;  // the mouse's finger number

  explicit UserInput(Stage& stage);

  void SetTouch(const Touch& touch) { _next.Touches.push_back(touch); }
  void SetMouse(Vector2 position) { _next.MousePosition = position; }  // also while no button is held
  void Scroll(Vector2 steps) { _next.Wheel += steps; }
  void SetKey(std::string key, bool isHeld) { _next.Keys.push_back({std::move(key), isHeld}); }
  void ReleaseAll();  // cancels all touches and releases all keys
  void Type(std::string_view text) { _next.Text += text; }

  // The events of this frame. A finger may touch the screen and leave it within one frame.
  struct KeyChange {
    std::string Key;
    bool IsHeld;
    bool IsRepeated = false;  // the key was already held
  };
  const std::vector<Touch>& TouchChanges() const { return _current.Touches; }
  const std::vector<KeyChange>& KeyChanges() const { return _current.Keys; }
  const std::string& Text() const { return _current.Text; }
  Vector2 Wheel() const { return _current.Wheel; }
  Vector2 MousePosition() const { return _current.MousePosition; }

  // Every finger that is or was on the screen in this frame, with its latest phase.
  const std::vector<Touch>& Touches() const { return _touches; }
  bool IsHeld(std::string_view key) const { return _held.find(key) != _held.end(); }
  bool WasPressed(std::string_view key) const;
  bool HasNewTouch() const;
  // True if keys and fingers were released because the window has lost the focus, not by the player.
  bool IsCanceled() const { return _current.IsCanceled; }

  Handle<Component> FocusedTextField;  // the text field that gets typed text; keys don't act as buttons then
  bool HasScreenKeyboard = false;      // the on-screen keyboard is open; set by the application

 private:
  struct FrameEvents {
    std::vector<Touch> Touches;
    std::vector<KeyChange> Keys;
    std::string Text;
    Vector2 Wheel;
    Vector2 MousePosition;
    bool IsCanceled = false;
  };

  void BeginFrame();

  FrameEvents _next;
  FrameEvents _current;
  std::vector<Touch> _touches;
  std::set<std::string, std::less<>> _held;
};

}  // namespace kelpo
