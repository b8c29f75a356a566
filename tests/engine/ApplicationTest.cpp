#include <SDL.h>
#include <gtest/gtest.h>

#include <csignal>

#include "engine/Application.h"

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

}  // namespace kelpo
