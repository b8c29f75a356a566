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
    _stage.Clock.Now = std::chrono::system_clock::now() - elapsed;  // somebody may have set the time
    RunFrame(elapsed);
    if (_screen.Window() == nullptr || _events.IsHidden())
      std::this_thread::sleep_for(16ms);  // no screen slows it down
  }
  if (!_events.HasQuit()) _stage.Tell(AppChange::Quitting);
}

void Application::RunFrame(TimeSpan elapsed) {
  TakeEvents();
  if (_screen.Window() != nullptr) FollowTyping();
  _stage.RunFrame(elapsed);
  _screen.Show();
}

// Also without a window: the system may ask the program to end.
void Application::TakeEvents() {
  int width = 0, height = 0;
  SDL_GetWindowSize(_screen.Window(), &width, &height);
  SDL_Event event;
  while (SDL_PollEvent(&event) != 0)
    _events.Take(event, {static_cast<float>(width), static_cast<float>(height)});
}

void Application::FollowTyping() {
  UserInput& input = _stage.The<UserInput>();
  const bool isTyping = static_cast<bool>(input.Typist);
  if (isTyping != (SDL_IsTextInputActive() == SDL_TRUE))
    isTyping ? SDL_StartTextInput() : SDL_StopTextInput();
  input.HasScreenKeyboard = SDL_IsScreenKeyboardShown(_screen.Window()) == SDL_TRUE;
}

}  // namespace kelpo
