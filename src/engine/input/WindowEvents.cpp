#include "engine/input/WindowEvents.h"

#include <SDL.h>

#include <algorithm>
#include <utility>

#include "engine/device/Settings.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Painter.h"
#include "engine/stage/Stage.h"

namespace kelpo {
namespace {

constexpr const char* FullScreenKey = "FullScreen";

bool IsForFullScreen(const SDL_Keysym& key) {
  return key.scancode == SDL_SCANCODE_F11 ||
         (key.scancode == SDL_SCANCODE_RETURN && (key.mod & KMOD_ALT) != 0);
}

}  // namespace

void WindowEvents::Process(const SDL_Event& event, Vector2 window) {
  UserInput& input = _stage.The<UserInput>();
  const Vector2 screen = _stage.The<Painter>().ScreenSize();
  const auto pixel = [&](Vector2 share) { return Vector2{share.x, 1 - share.y} * screen; };
  const auto mouse = [&](int x, int y) {
    return pixel(Vector2{static_cast<float>(x), static_cast<float>(y)} / window);
  };
  const auto touch = [&](TouchPhase phase, int finger) {
    input.SetTouch({finger, phase, pixel({event.tfinger.x, event.tfinger.y})});
  };

  switch (event.type) {
    case SDL_MOUSEMOTION:
      input.SetMouse(mouse(event.motion.x, event.motion.y));
      if ((event.motion.state & SDL_BUTTON_LMASK) != 0) {
        input.SetTouch({UserInput::Mouse, TouchPhase::Moved, mouse(event.motion.x, event.motion.y)});
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) break;
      input.SetTouch({UserInput::Mouse,
                      event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began : TouchPhase::Ended,
                      mouse(event.button.x, event.button.y)});
      break;
    case SDL_MOUSEWHEEL:
      input.Scroll({event.wheel.preciseX, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
      touch(TouchPhase::Began, FingerOf(event.tfinger.fingerId));
      break;
    case SDL_FINGERMOTION:
      touch(TouchPhase::Moved, FingerOf(event.tfinger.fingerId));
      break;
    case SDL_FINGERUP:
      touch(TouchPhase::Ended, FingerOf(event.tfinger.fingerId));
      _fingers.erase(event.tfinger.fingerId);
      break;
    case SDL_KEYDOWN:
      if (IsForFullScreen(event.key.keysym)) {
        if (event.key.repeat == 0) ToggleFullScreen(SDL_GetWindowFromID(event.key.windowID));
        break;
      }
      [[fallthrough]];
    case SDL_KEYUP:
      input.SetKey(SDL_GetScancodeName(event.key.keysym.scancode), event.type == SDL_KEYDOWN);
      break;
    case SDL_TEXTINPUT:
      input.Type(event.text.text);
      break;
    case SDL_APP_WILLENTERBACKGROUND:
      Hide(true);
      break;
    case SDL_APP_DIDENTERFOREGROUND:
      Hide(false);
      break;
    case SDL_WINDOWEVENT:
      ProcessWindowEvent(event.window.event);
      break;
    case SDL_QUIT:
      if (!std::exchange(_hasQuit, true)) _stage.Notify(AppChange::Quitting);
      break;
    default:
      break;
  }
}

void WindowEvents::RememberFullScreen(ISettings& settings, SDL_Window* window) {
  if (window != nullptr && settings.FindInt(FullScreenKey) == 1) ToggleFullScreen(window);
  _settings = &settings;
}

// SDL forgets that the window was maximized.
void WindowEvents::ToggleFullScreen(SDL_Window* window) {
  const Uint32 flags = SDL_GetWindowFlags(window);
  const bool isWindow = (flags & SDL_WINDOW_FULLSCREEN) == 0;
  if (_settings != nullptr) _settings->Set(FullScreenKey, isWindow ? 1 : 0);
  if (isWindow) {
    _wasMaximized = (flags & SDL_WINDOW_MAXIMIZED) != 0;
    SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
  } else {
    SDL_SetWindowFullscreen(window, 0);
    if (_wasMaximized) SDL_MaximizeWindow(window);
  }
}

void WindowEvents::ProcessWindowEvent(int event) {
  switch (event) {
    case SDL_WINDOWEVENT_MINIMIZED:
      return Hide(true);
    case SDL_WINDOWEVENT_RESTORED:
      return Hide(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
      return _stage.Notify(AppChange::FocusGained);
    case SDL_WINDOWEVENT_FOCUS_LOST:
      _stage.The<UserInput>().ReleaseAll();  // keys released in another window aren't reported
      return _stage.Notify(AppChange::FocusLost);
    default:
      return;
  }
}

void WindowEvents::Hide(bool isHidden) {
  if (std::exchange(_isHidden, isHidden) != isHidden) {
    _stage.Notify(isHidden ? AppChange::Paused : AppChange::Resumed);
  }
}

// The system's ids can be large and are reused, so each finger gets the lowest free number.
int WindowEvents::FingerOf(std::int64_t id) {
  const auto known = _fingers.find(id);
  if (known != _fingers.end()) return known->second;
  int finger = 0;
  const auto isTaken = [&](const auto& held) { return held.second == finger; };
  while (std::any_of(_fingers.begin(), _fingers.end(), isTaken)) ++finger;
  return _fingers[id] = finger;
}

}  // namespace kelpo
