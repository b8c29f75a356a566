#include <gtest/gtest.h>

#include "engine/Application.h"

namespace kelpo {

TEST(Application, RunsUntilItIsToldToQuit) {
  Application application("test", 64, 64, true);
  int frames = 0;
  application.TheStage().Every(FrameStep::Update, [&] {
    if (++frames == 3) application.Quit();
  });
  application.Run();
  EXPECT_EQ(frames, 3);
  EXPECT_GT(application.TheStage().Clock.UnscaledDelta, 0.01f);
}

}  // namespace kelpo
