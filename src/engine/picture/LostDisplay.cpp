#include "engine/picture/LostDisplay.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <fmt/format.h>

namespace kelpo {

namespace {

bool isLost = false;
Window gameWindow = 0;

int Quit() {
  isLost = true;
  SDL_Event quit{.type = SDL_QUIT};
  return SDL_PushEvent(&quit);
}

// The window can disappear before the X server does, on Wayland. Other errors are harmless, for example if
// something was dragged over the window and its program has ended.
int HandleError(Display* display, XErrorEvent* error) {
  if (isLost) return 0;
  char text[256] = "";
  XGetErrorText(display, error->error_code, text, sizeof(text));
  fmt::print(stderr, "The X server reported an error: {}\n", text);
  return error->resourceid == gameWindow ? Quit() : 0;
}

}  // namespace

void QuitWhenDisplayIsLost(SDL_Window* window) {
  SDL_SysWMinfo info{};
  SDL_VERSION(&info.version);
  if (SDL_GetWindowWMInfo(window, &info) != SDL_TRUE || info.subsystem != SDL_SYSWM_X11) return;
  XSetIOErrorHandler([](Display*) { return Quit(); });
  // The default one ends the program after the handler above.
  XSetIOErrorExitHandler(info.info.x11.display, [](Display*, void*) {}, nullptr);
  gameWindow = info.info.x11.window;
  XSetErrorHandler(HandleError);
}

bool IsDisplayLost() { return isLost; }

}  // namespace kelpo
