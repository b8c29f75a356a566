#include "engine/input/UserInput.h"

#include <algorithm>
#include <utility>

#include "engine/stage/Stage.h"

namespace kelpo {

UserInput::UserInput(Stage& stage) {
  stage.Every(FrameStep::Input, [this] { BeginFrame(); });
}

void UserInput::ReleaseAll() {
  _next.IsCanceled = true;
  for (const Touch& touch : _touches) SetTouch({touch.Finger, TouchPhase::Canceled, touch.Position});
  for (const std::string& key : _held) SetKey(key, false);
}

void UserInput::BeginFrame() {
  _current = std::exchange(_next, {});
  _next.MousePosition = _current.MousePosition;

  const auto isOver = [](const Touch& touch) {
    return touch.Phase == TouchPhase::Ended || touch.Phase == TouchPhase::Canceled;
  };
  std::erase_if(_touches, isOver);
  for (Touch& touch : _touches) touch.Phase = TouchPhase::Stationary;
  for (const Touch& change : _current.Touches) {
    const auto known = std::find_if(_touches.begin(), _touches.end(),
                                    [&](const Touch& touch) { return touch.Finger == change.Finger; });
    if (known == _touches.end()) {
      _touches.push_back(change);
    } else {
      *known = change;
    }
  }

  for (KeyChange& change : _current.Keys) {
    change.IsRepeated = change.IsHeld && IsHeld(change.Key);
    if (change.IsHeld) {
      _held.insert(change.Key);
    } else {
      _held.erase(change.Key);
    }
  }
}

bool UserInput::HasNewTouch() const {
  return std::any_of(_current.Touches.begin(), _current.Touches.end(),
                     [](const Touch& touch) { return touch.Phase == TouchPhase::Began; });
}

bool UserInput::WasPressed(std::string_view key) const {
  return std::any_of(_current.Keys.begin(), _current.Keys.end(), [&](const KeyChange& change) {
    return change.IsHeld && !change.IsRepeated && change.Key == key;
  });
}

}  // namespace kelpo
