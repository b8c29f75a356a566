#pragma once

struct SDL_Window;

namespace kelpo {

// X11's library ends the program at once when the X server goes away, as after a logout. After this call, SDL
// reports SDL_QUIT instead, as it does on Wayland. Does nothing for windows on other systems.
void QuitWhenDisplayIsLost(SDL_Window* window);

// True once the X server or the window has gone away. SDL must not close the window then: it would wait
// forever for an event.
bool IsDisplayLost();

}  // namespace kelpo
