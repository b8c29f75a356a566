#include "engine/picture/LostDisplay.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <fmt/format.h>

namespace kelpo {

namespace {

bool isLost = false;

int Quit() {
  isLost = true;
  SDL_Event quit{.type = SDL_QUIT};
  return SDL_PushEvent(&quit);
}

}  // namespace

void QuitWhenDisplayIsLost(SDL_Window* window) {
  SDL_SysWMinfo info{};
  SDL_VERSION(&info.version);
  if (SDL_GetWindowWMInfo(window, &info) != SDL_TRUE || info.subsystem != SDL_SYSWM_X11) return;
  XSetIOErrorHandler([](Display*) { return Quit(); });
  // The default one ends the program after the handler above.
  XSetIOErrorExitHandler(info.info.x11.display, [](Display*, void*) {}, nullptr);
  // On Wayland, the window can disappear before the X server does.
  XSetErrorHandler([](Display* display, XErrorEvent* error) {
    if (!isLost) {
      char text[256] = "";
      XGetErrorText(display, error->error_code, text, sizeof(text));
      fmt::print(stderr, "The game ends because of an error of the X server: {}\n", text);
    }
    return Quit();
  });
}

bool IsDisplayLost() { return isLost; }

}  // namespace kelpo
