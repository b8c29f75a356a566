#include "engine/picture/Context.h"

#include <SDL.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>
#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "engine/picture/LostDisplay.h"

namespace kelpo {

namespace {

class WindowContext final : public Context {
 public:
  WindowContext(const std::string& title, int width, int height) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // touches don't arrive as mouse events, too
    // The screen saver only starts while nobody plays, as all input delays it.
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw Failure("use the display");
    // If SDL has no access to the display, it draws into memory, and nobody would see the game.
    if (SDL_GetHint(SDL_HINT_VIDEODRIVER) == nullptr &&
        std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen")
      throw std::runtime_error("Can't use the display. Does it belong to another user?");
    // The graphics of small ARM computers have no newer version.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_Rect room{0, 0, width, height};
    SDL_GetDisplayUsableBounds(0, &room);
    // A tenth is for the title bar, and on Wayland also for the panels.
    const int widest = room.w * 9 / 10, highest = room.h * 9 / 10;
    _window = SDL_CreateWindow(
        title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, std::min(width, widest),
        std::min(height, highest),
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN);
    if (_window == nullptr) throw Failure("open a window");
    QuitWhenDisplayIsLost(_window);
    _context = SDL_GL_CreateContext(_window);
    if (_context == nullptr) throw Failure("use OpenGL 3.1");
    SDL_GL_SetSwapInterval(1);
    // On a large screen, texts would be tiny in a window of the usual size, so it takes up two thirds.
    // Without a graphics card, so many pixels would take too long.
    const int percent = std::min(100 * room.w / width, 100 * room.h / height) * 2 / 3;
    if (percent > 100 && !IsDrawnByProcessor()) {
      SDL_SetWindowSize(_window, width * percent / 100, height * percent / 100);
      SDL_SetWindowPosition(_window, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
    }
    SDL_ShowWindow(_window);
  }

  ~WindowContext() override {
    if (IsDisplayLost()) return;
    SDL_GL_DeleteContext(_context);
    SDL_DestroyWindow(_window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  SDL_Window* Window() const override { return _window; }
  void Show() override { SDL_GL_SwapWindow(_window); }

 private:
  static std::runtime_error Failure(const char* what) {
    return std::runtime_error(fmt::format("Can't {}: {}", what, SDL_GetError()));
  }

  SDL_Window* _window = nullptr;
  SDL_GLContext _context = nullptr;
};

class HiddenContext final : public Context {
 public:
  HiddenContext() {
    _display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (eglInitialize(_display, nullptr, nullptr) == EGL_FALSE)
      throw std::runtime_error("Can't initialize EGL.");
    eglBindAPI(EGL_OPENGL_API);
    const EGLint wanted[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 1, EGL_NONE};
    _context = eglCreateContext(_display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, wanted);
    if (eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, _context) == EGL_FALSE) {
      throw std::runtime_error(fmt::format("Can't use OpenGL 3.1 without a window: {:#x}.", eglGetError()));
    }
  }

  ~HiddenContext() override {
    eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(_display, _context);
    // The display isn't terminated: the driver leaks a little memory each time that happens.
  }

  SDL_Window* Window() const override { return nullptr; }
  void Show() override { glFinish(); }  // without a window, nothing else limits how many frames are queued

 private:
  EGLDisplay _display;
  EGLContext _context;
};

}  // namespace

std::unique_ptr<Context> Context::OpenWindow(const std::string& title, int width, int height) {
  return std::make_unique<WindowContext>(title, width, height);
}

std::unique_ptr<Context> Context::OpenHidden() { return std::make_unique<HiddenContext>(); }

bool Context::IsDrawnByProcessor() {
  const std::string_view card = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return card.starts_with("llvmpipe") || card.starts_with("softpipe");
}

}  // namespace kelpo
