#pragma once

#include <memory>
#include <string>

struct SDL_Window;

namespace kelpo {

// An OpenGL context: of a window, or a hidden one where there is no display.
class Context {
 public:
  virtual ~Context() = default;

  static std::unique_ptr<Context> OpenWindow(const std::string& title, int width, int height);
  static std::unique_ptr<Context> OpenHidden();

  // Returns true if the current context has no graphics card (software rendering).
  static bool IsDrawnByProcessor();

  virtual SDL_Window* Window() const = 0;  // null when hidden
  virtual void Show() = 0;                 // swaps the buffers, so that the window shows what was drawn
};

}  // namespace kelpo
