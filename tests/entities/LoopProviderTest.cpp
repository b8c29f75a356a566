#include <gtest/gtest.h>

#include <string>

#include "entities/LoopProvider.h"

namespace kelpo {
namespace {

TEST(LoopProvider, PostedActionsRunBeforeTheCallbacksOfTheNewFrame) {
  LoopProvider loop;
  std::string order;
  loop.Init(2500ms);
  auto handle = loop.OnUpdate([&] { order += "u" + std::to_string(loop.FrameNumber) + " "; });
  loop.Post([&] {
    order += "p" + std::to_string(loop.MsSinceStart()) + " ";
    loop.Post([&] { order += "q "; });
  });
  loop.Update();
  handle.reset();
  loop.Update();
  EXPECT_EQ(order, "p2500 q u1 ");
  EXPECT_EQ(loop.GameNow, 5s);
}

TEST(LoopProvider, AfterAnErrorTheRemainingActionsRunInTheNextFrame) {
  LoopProvider loop;
  int done = 0;
  loop.Post([] { throw std::runtime_error("broken"); });
  loop.Post([&] { ++done; });
  EXPECT_THROW(loop.Update(), std::runtime_error);
  EXPECT_EQ(done, 0);
  loop.Update();
  EXPECT_EQ(done, 1);
}

}  // namespace
}  // namespace kelpo
