#include <gmock/gmock.h>

#include "scenarios/LinerScenarioStateMachine.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

std::vector<std::string> Log;

// Logs its name when it starts. Finishes when End is called.
struct Wait : IScenarioStep {
  std::string Name = "wait";
  void Start() override { Log.push_back(Name); }
  void Reset() override { Name = "again"; }
  void End() { std::exchange(OnFinished, nullptr)(); }
};
// Finishes at once.
struct Note final : Wait {
  void Start() override {
    Wait::Start();
    End();
  }
};

template <typename TStep>
auto Named(const char* name) {
  return [name](TStep& step) { step.Name = name; };
}

TEST(LinerScenarioStateMachine, RunsEntriesInOrderWithOneStepObjectPerClass) {
  Log.clear();
  LinerScenarioStateMachine script;
  script.Add<Note>(Named<Note>("1"));
  script.Add<Note>();
  script.Add<Wait>(Named<Wait>("3"));  // not done by a Note, although that is derived from Wait
  script.Add<Note>(Named<Note>("4"));
  ASSERT_EQ(script.Steps().size(), 2u);

  script.Start([] { Log.push_back("end"); });
  EXPECT_THAT(Log, ElementsAre("1", "again", "3"));
  dynamic_cast<Wait&>(*script.Steps()[1]).End();
  EXPECT_THAT(Log, ElementsAre("1", "again", "3", "4", "end"));
}

TEST(LinerScenarioStateMachine, StartsOnlyOnceAndNotWithoutEntries) {
  const auto errorOf = [](LinerScenarioStateMachine& script, std::function<void()> onFinished) {
    try {
      script.Start(std::move(onFinished));
      return std::string();
    } catch (const std::exception& error) {
      return std::string(error.what());
    }
  };
  LinerScenarioStateMachine script;
  EXPECT_EQ(errorOf(script, [] {}), "Scenario wasn't record");
  script.Add<Note>();
  EXPECT_EQ(errorOf(script, nullptr), "On finished callback can't be null");
  EXPECT_EQ(errorOf(script, [] {}), "");
  EXPECT_EQ(errorOf(script, [] {}), "Scenario already running");
}

}  // namespace
}  // namespace kelpo
