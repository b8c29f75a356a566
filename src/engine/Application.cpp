#include "engine/Application.h"

#include <SDL.h>

#include <chrono>
#include <thread>

#include "engine/input/UserInput.h"

namespace kelpo {

void Application::Run() {
  auto last = std::chrono::steady_clock::now();
  while (!_hasQuit && !_events.HasQuit()) {
    const auto now = std::chrono::steady_clock::now();
    const auto elapsed = std::chrono::duration_cast<TimeSpan>(now - last);
    last = now;
    // The user may have changed the system's clock. RunFrame adds the elapsed time.
    _stage.Clock.Now = std::chrono::system_clock::now() - elapsed;
    RunFrame(elapsed);
    // Limits the frame rate where no screen does: hidden, without a window, or without a graphics card.
    std::this_thread::sleep_until(now + ShortestFrame());
  }
  if (!_events.HasQuit()) _stage.Notify(AppChange::Quitting);
}

// A little shorter than the screen's refresh interval, so that vertical sync still sets the frame rate.
TimeSpan Application::ShortestFrame() const {
  const bool isIdle = std::chrono::steady_clock::now() > _lastEvent + 2s;
  if (_stage.ShowsMenu && isIdle && _screen.IsDrawnByProcessor()) return 33ms;
  if (_screen.Window() == nullptr || _events.IsHidden()) return 16ms;
  SDL_DisplayMode mode{};
  const int display = SDL_GetWindowDisplayIndex(_screen.Window());
  const bool isKnown = SDL_GetCurrentDisplayMode(display, &mode) == 0 && mode.refresh_rate > 0;
  return std::chrono::duration_cast<TimeSpan>(950ms) / (isKnown ? mode.refresh_rate : 60);
}

void Application::RunFrame(TimeSpan elapsed) {
  ProcessEvents();
  if (_screen.Window() != nullptr) {
    UpdateTextInput();
    UpdateMouseGrab();
  }
  const auto start = std::chrono::steady_clock::now();
  _stage.RunFrame(elapsed);
  while (_stage.RunsExtraFrames && std::chrono::steady_clock::now() < start + 12ms) _stage.RunFrame({});
  _screen.Show();
}

// Needed even without a window, as the system may ask the program to end.
void Application::ProcessEvents() {
  int width = 0, height = 0;
  SDL_GetWindowSize(_screen.Window(), &width, &height);
  SDL_Event event;
  while (SDL_PollEvent(&event) != 0) {
    _events.Process(event, {static_cast<float>(width), static_cast<float>(height)});
    _lastEvent = std::chrono::steady_clock::now();
  }
}

void Application::UpdateTextInput() {
  UserInput& input = _stage.The<UserInput>();
  const bool isTyping = static_cast<bool>(input.FocusedTextField);
  if (isTyping != (SDL_IsTextInputActive() == SDL_TRUE))
    isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
  input.HasScreenKeyboard = SDL_IsScreenKeyboardShown(_screen.Window()) == SDL_TRUE;
}

// With two screens, players who aim at something near the edge would click into the other screen, and the
// game would lose the focus. The system frees the mouse when they switch to another window.
void Application::UpdateMouseGrab() {
  const bool isFullScreen = (SDL_GetWindowFlags(_screen.Window()) & SDL_WINDOW_FULLSCREEN) != 0;
  SDL_SetWindowMouseGrab(_screen.Window(), isFullScreen && !_stage.ShowsMenu ? SDL_TRUE : SDL_FALSE);
}

}  // namespace kelpo
