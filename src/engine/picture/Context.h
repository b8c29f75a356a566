#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace kelpo {

// The way to the graphics card: a window, or only a place to draw where there is no display.
class Context {
 public:
  virtual ~Context() = default;

  static std::unique_ptr<Context> OpenWindow(const std::string& title, int width, int height);
  static std::unique_ptr<Context> OpenHidden();

  virtual SDL_Window* Window() const = 0;  // null when hidden
  virtual void Show() = 0;                 // what was drawn into the window
};

}  // namespace kelpo
