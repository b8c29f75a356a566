#include "client/fixtures/HeadlessClient.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/widgets/Label.h"
#include "screens/fixtures/Menus.h"
#include "screens/title/FeedbackMail.h"
#include "screens/title/TitleScreen.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

class TitleScreenTest : public Menus {
 protected:
  TitleScreenTest() {
    _services.Screens.ShowView<TitleScreenViewModel>();
    Settle();
  }

  void SendDay(int day) {
    _server.Send(With(&ScheduleLocationS2C::CurrentScheduleIndex, day,
                      &ScheduleLocationS2C::ScheduleExpiration, _clock.Now() + 25h + 30min + 30s));
    Settle();
  }
  std::string TextOf(const std::string& path) { return Find("TitleScreen").Find(path)->Get<Label>()->Text(); }
  // What the schedule shows, from left to right.
  std::vector<std::string> Days() {
    std::vector<std::string> days;
    for (const auto& day : Find("Locations").Children()) {
      if (!day->IsActive()) continue;
      const auto text = [&](const char* name) { return day->Find(name)->Get<Label>()->Text(); };
      days.push_back((day->Find("Frame")->IsActive() ? "> " : "") + text("DayName") + ": " + text("Header"));
    }
    return days;
  }
};

TEST_F(TitleScreenTest, ShowsProgressAndNotifications) {
  EXPECT_EQ(TextOf("Doors/Chests/Progress/Text"), "120/300");
  EXPECT_EQ(_finger.FindOrNull("Badge"), nullptr);
  _server.Profile.Resources[ResourceType::BattlePointsBP] = 5000;
  _server.Profile.Chests = {{1, 2}, {3, 10}};
  _server.Send(With(&GetProfileResponse::Diff, _server.Profile));
  Settle();
  EXPECT_EQ(TextOf("Doors/Chests/Progress/Text"), "1500/1500");
  EXPECT_EQ(TextOf("Doors/Chests/Badge/Text"), "12");
  Look("title_chests");
}

TEST_F(TitleScreenTest, FollowsTheLocationSchedule) {
  EXPECT_EQ(TextOf("Location/Title"), "The garden");
  Tap("Location");
  EXPECT_THAT(Days(), ElementsAre("Over: The garden", "Over: The harbour", "Yesterday: The funfair",
                                  "> Today: The garden", "Tomorrow: The harbour", "Soon: The funfair",
                                  "Soon: More to come"));
  SendDay(4);
  EXPECT_THAT(Days(), ElementsAre("Over: The garden", "Over: The harbour", "Over: The funfair",
                                  "Yesterday: The garden", "> Today: The harbour", "Tomorrow: The funfair",
                                  "Soon: More to come"));
  Tap("BackButton");
  EXPECT_EQ(TextOf("Location/Title"), "The harbour");
  EXPECT_EQ(TextOf("Location/TimeLeft/Value"), "01:31");  // 25 hours; the day isn't shown
}

// Operators may choose any number of days.
TEST_F(TitleScreenTest, EndsEachScheduleWithMoreToCome) {
  SendDay(0);
  for (const List<int>& arenas : {List<int>{1, 2, 3}, List<int>{1, 2, 3, 1, 2}}) {
    const ChangedPlayableSet defs(
        [&](DefinitionsDto& set) { set.ScheduleLocationDefs->LocationIds = arenas; });
    Tap("Location");
    Settle();
    EXPECT_EQ(Days().back(), "Soon: More to come") << arenas.size() << " days";
    Tap("BackButton");
  }
}

TEST(FeedbackMail, ContainsTheFactsForSupport) {
  struct MailMachine final : TestMachine {
    using TestMachine::TestMachine;
    std::string Opened;
    MachineFacts Facts() const override { return {.Model = "Fish & Chips"}; }
    bool OpenAddress(const std::string& address) override {
      Opened = address;
      return true;
    }
  } machine("my id");
  OpenFeedbackMail(machine, "help@example.org");
  EXPECT_THAT(machine.Opened, testing::StartsWith("mailto:help@example.org?subject=Feedback&body=%0A%0A---"));
  EXPECT_THAT(machine.Opened, testing::HasSubstr("Device%20model%3A%20Fish%20%26%20Chips%0A"));
  EXPECT_THAT(machine.Opened, testing::HasSubstr("Device%20ID%3A%20my%20id%0A"));
}

}  // namespace
}  // namespace kelpo
