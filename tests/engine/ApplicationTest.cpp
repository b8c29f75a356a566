#include <SDL.h>
#include <gtest/gtest.h>

#include <csignal>

#include "engine/Application.h"
#include "engine/device/Settings.h"
#include "engine/picture/Painter.h"
#include "machine/fixtures/TempFolder.h"

namespace kelpo {

TEST(Application, RunsUntilQuitIsCalled) {
  Application application("test", 64, 64, true);
  int frames = 0;
  application.TheStage().Every(FrameStep::Update, [&] {
    if (++frames == 3) application.Quit();
  });
  application.Run();
  EXPECT_EQ(frames, 3);
  EXPECT_GT(application.TheStage().Clock.UnscaledDelta, 0.01f);
}

// SDL handles the signals that end a program even if it only plays sounds and has no window.
TEST(Application, QuitsOnSignalsWithoutAWindow) {
  SDL_InitSubSystem(SDL_INIT_EVENTS);
  Application application("test", 64, 64, true);
  int frames = 0;
  application.TheStage().Every(FrameStep::Update, [&] {
    if (++frames == 10) application.Quit();
  });
  std::raise(SIGTERM);
  application.Run();
  EXPECT_LT(frames, 10);
  SDL_QuitSubSystem(SDL_INIT_EVENTS);
}

// SDL can open a window in memory, without a display.
static void UseWindowsInMemory() {
  setenv("DISPLAY", "none", 1);
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  // Keeps the graphics driver loaded: the leak checker doesn't find the memory of libraries that are gone.
  SDL_InitSubSystem(SDL_INIT_VIDEO);
  SDL_GL_LoadLibrary(nullptr);
}

TEST(Application, DrawsNothingWhileItsWindowIsHidden) {
  UseWindowsInMemory();
  Application application("test", 64, 64);
  int pictures = 0;
  application.TheStage().The<Painter>().AddScreen([&](DrawList&) { ++pictures; });
  application.RunFrame(16ms);
  SDL_HideWindow(application.Screen().Window());
  application.RunFrame(16ms);
  EXPECT_EQ(pictures, 1);
}

TEST(Application, KeepsTheMouseInFullScreenDuringAMatch) {
  UseWindowsInMemory();
  Application application("test", 64, 64);
  SDL_Window* window = application.Screen().Window();
  const auto keepsMouse = [&](bool isFullScreen, bool isMatch) {
    SDL_SetWindowFullscreen(window, isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    application.TheStage().ShowsMenu = !isMatch;
    application.RunFrame(16ms);
    return (SDL_GetWindowFlags(window) & SDL_WINDOW_MOUSE_GRABBED) != 0;
  };
  EXPECT_TRUE(keepsMouse(true, true));
  EXPECT_FALSE(keepsMouse(true, false));
  EXPECT_FALSE(keepsMouse(false, true));
}

TEST(Application, StartsInFullScreenIfThePlayerLeftItSo) {
  UseWindowsInMemory();
  const TempFolder folder;
  for (const bool wasFull : {false, true, false}) {
    FileSettings settings(folder.Path() / "settings.json");
    Application application("test", 64, 64);
    application.RememberFullScreen(settings);
    SDL_Window* window = application.Screen().Window();
    EXPECT_EQ((SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN) != 0, wasFull);
    SDL_Event f11{.type = SDL_KEYDOWN};
    f11.key.windowID = SDL_GetWindowID(window);
    f11.key.keysym.scancode = SDL_SCANCODE_F11;
    SDL_PushEvent(&f11);
    application.RunFrame(16ms);
  }
}

}  // namespace kelpo
