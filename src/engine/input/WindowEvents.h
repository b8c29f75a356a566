#pragma once

#include <cstdint>
#include <map>

#include "foundation/Vector2.h"

union SDL_Event;

namespace kelpo {

class Stage;

// Tells a stage what the system says of the window: fingers, mouse, keys, focus, and the end.
class WindowEvents {
 public:
  explicit WindowEvents(Stage& stage) : _stage(stage) {}

  // Mouse positions count in parts of the window, which can be coarser than the pixels of the screen.
  void Take(const SDL_Event& event, Vector2 window);

  bool HasQuit() const { return _hasQuit; }
  bool IsHidden() const { return _isHidden; }  // nobody sees the frames

 private:
  void TakeWindow(int event);
  int FingerOf(std::int64_t id);
  void Hide(bool isHidden);

  Stage& _stage;
  std::map<std::int64_t, int> _fingers;  // on the screen, by the system's number
  bool _isHidden = false;
  bool _hasQuit = false;
};

}  // namespace kelpo
