#include <gmock/gmock.h>

#include <cstdlib>
#include <ctime>

#include "app/GameNotificationManager.h"
#include "app/ProductAnalyticSystem.h"
#include "client/ClientGameEvents.h"
#include "engine/stage/Stage.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class CountingClient final : public IAnalyticsClient {
 public:
  std::vector<std::string> Calls;

  void Initialize(const std::string&) override { Calls.emplace_back("initialized"); }
  void SetLogging(bool) override {}
  void LogEvent(const std::string& name, const ServiceValues& properties) override {
    Calls.push_back(name + " " + std::to_string(properties.size()));
  }
  void SetUserProperty(const std::string& name, const ServiceValue&) override { Calls.push_back(name); }
};

TEST(ProductAnalyticSystem, ReportsConfiguredEvents) {
  RegisterGameViewEvents();
  RegisterClientGameEvents();
  Stage stage;
  GameEventBus& events = stage.The<GameEventBus>();
  const auto fullName = [](const TypeDescriptor& type) { return std::string(type.FullName()); };
  ProductAnalyticsConfig config;
  config.ApiKey = "a key";
  config.Events = {{"broken", "No.Such.Event"},
                   {"opened", fullName(TypeOf<GameEventChestOpened>()), true},
                   {"started", fullName(TypeOf<GameEventTutorialStarted>()), true},
                   {"finished", fullName(TypeOf<GameEventTutorialFinished>())}};
  CountingClient client;
  const TestLog log;
  ProductAnalyticSystem analytics(config, events, client);
  analytics.Initialize();
  events.Publish(GameEventChestOpened(3));
  events.Publish(GameEventTutorialStarted());
  events.Publish<GameEventTutorialFinished>();
  stage.RunFrame(20ms);
  EXPECT_THAT(client.Calls,
              ElementsAre("initialized", "analytics_schema_version", "opened 1", "started 0", "finished 0"));
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("broken"), HasSubstr("doesn't have parameters!")));
}

TEST(ProductAnalyticSystem, IsOffWithoutAKey) {
  Stage stage;
  CountingClient client;
  ProductAnalyticSystem analytics({}, stage.The<GameEventBus>(), client);
  analytics.Initialize();
  analytics.SetEventSharedProperty("kelpos", 3);
  EXPECT_TRUE(client.Calls.empty());
}

TEST(GameNotificationManager, RemindsOnceAndNeverBeforeTen) {
  setenv("TZ", "UTC", 1);
  tzset();
  const LocalizerStub localizer;
  NotificationRecorder device;
  GameNotificationManager manager(device, localizer);
  const std::pair<const char*, const char*> leavesAndIsReminded[] = {
      {"03:20", "15:20"}, {"23:40", "11:40"}, {"20:15", "10:15"}, {"10:00", "22:00"}, {"21:05", "10:05"}};
  for (const auto& [leaves, reminded] : leavesAndIsReminded) {
    std::tm time{};
    strptime((std::string("2026-12-23 ") + leaves).c_str(), "%Y-%m-%d %H:%M", &time);
    manager.ScheduleNotifications(std::chrono::system_clock::from_time_t(timegm(&time)));
    ASSERT_EQ(device.Scheduled().size(), 1u);
    const std::time_t at = std::chrono::system_clock::to_time_t(device.Scheduled().at(0).Time);
    char text[6];
    std::strftime(text, sizeof text, "%H:%M", std::gmtime(&at));
    EXPECT_STREQ(text, reminded) << leaves;
  }
  manager.CancelAllNotification();
  EXPECT_TRUE(device.Scheduled().empty());
}

}  // namespace
}  // namespace kelpo
