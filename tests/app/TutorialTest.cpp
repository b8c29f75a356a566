#include <gmock/gmock.h>

#include "app/fixtures/Newcomer.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

class Tutorial : public testing::TestWithParam<const char*> {};

TEST_P(Tutorial, TellsANewcomerAllHeNeeds) {
  const TestLog log;
  TestGame game;
  game.Player.IsEager = false;
  Newcomer newcomer(game, GetParam() == std::string("Phone"));
  ASSERT_TRUE(game.RunUntil([&] { return newcomer.IsTaught(); }));
  for (int i = 0; i < 1500 && newcomer.IsTaught(); ++i) newcomer.Act();
  EXPECT_FALSE(newcomer.IsTaught()) << "He doesn't get on from \"" << newcomer.Hint() << "\"";
  EXPECT_TRUE(game.RunUntil([&] { return newcomer.Sees("MatchmakingScreen"); }));
  EXPECT_THAT(log.Complaints(), testing::ElementsAre(testing::HasSubstr("Warm up is done!")));
}

INSTANTIATE_TEST_SUITE_P(With, Tutorial, testing::Values("Phone", "Keys"),
                         [](const auto& device) { return std::string(device.param); });

}  // namespace
}  // namespace kelpo
