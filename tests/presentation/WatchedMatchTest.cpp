#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"

namespace kelpo {
namespace {

// Runs a match for this time, and returns the names of all events that can play sounds.
std::vector<std::string> ListenFor(TimeSpan time) {
  Stage stage;
  WatchedMatch match(stage);
  std::vector<std::string> heard;
  CompositeDisposable listening;
  for (const TypeDescriptor* type : Types().AllTypes()) {
    const std::string name(type->Name());
    if (name.starts_with("GameViewEvent"))
      stage.The<GameEventBus>().Subscribe(*type, [&heard, name] { heard.push_back(name); }).AddTo(listening);
  }
  match.Run(time);
  return heard;
}

TEST(WatchedMatch, PublishesTheSameSoundsEveryTime) {
  const TestLog log;
  const std::vector<std::string> first = ListenFor(30s);
  EXPECT_GT(first.size(), 100u);
  EXPECT_EQ(ListenFor(30s), first);
  EXPECT_THAT(log.Complaints(), testing::Each(testing::HasSubstr("BotEntity")));
}

// A missing picture once kept the match loading for ever.
TEST(WatchedMatch, StartsDespiteAMissingPicture) {
  const TestLog log;
  const ChangedPlayableSet set([](DefinitionsDto& it) { it.ObstacleDefs[0].Name = "castle"; });
  Stage stage;
  const WatchedMatch match(stage);
  EXPECT_THAT(log.Complaints(), testing::Contains(testing::HasSubstr("obstacles/castle isn't loaded")));
}

}  // namespace
}  // namespace kelpo
