#pragma once

#include <cstdint>
#include <map>

#include "foundation/Vector2.h"

struct SDL_Window;
union SDL_Event;

namespace kelpo {

class ISettings;
class Stage;

// Passes the window's events on to a stage: fingers, mouse, keys, focus and quitting. F11 and Alt+Enter
// switch between the window and full screen.
class WindowEvents {
 public:
  explicit WindowEvents(Stage& stage) : _stage(stage) {}

  // `window` is the window's size in the units of mouse positions, which can be larger than pixels.
  void Process(const SDL_Event& event, Vector2 window);

  // Switches to full screen if the settings say so, and stores each later switch there. They must outlive
  // this object's last event.
  void RememberFullScreen(ISettings& settings, SDL_Window* window);

  bool HasQuit() const { return _hasQuit; }
  bool IsHidden() const { return _isHidden; }  // minimized or in the background

 private:
  void ToggleFullScreen(SDL_Window* window);
  void ProcessWindowEvent(int event);
  int FingerOf(std::int64_t id);
  void Hide(bool isHidden);

  Stage& _stage;
  ISettings* _settings = nullptr;        // null: full screen isn't remembered
  std::map<std::int64_t, int> _fingers;  // the fingers on the screen, by the system's id
  bool _wasMaximized = false;            // before the switch to full screen
  bool _isHidden = false;
  bool _hasQuit = false;
};

}  // namespace kelpo
