#include <SDL_events.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/device/ExternalServices.h"
#include "engine/device/Machine.h"
#include "engine/device/Notifications.h"
#include "engine/device/Settings.h"
#include "machine/Files.h"
#include "machine/fixtures/TempFolder.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

constexpr auto ForOwnerOnly = std::filesystem::perms::owner_read | std::filesystem::perms::owner_write;

TEST(FileSettings, PersistBetweenStarts) {
  const TempFolder folder;
  const auto file = folder.Path() / "settings.json";
  {
    FileSettings settings(file);
    settings.Set("ResourceDir", "master");
    settings.Set("BattleCount", 3);
    settings.Set("Old", 1);
    settings.Delete("Old");
  }
  const FileSettings settings(file);
  EXPECT_EQ(settings.FindString("ResourceDir"), "master");
  EXPECT_EQ(settings.FindInt("BattleCount"), 3);
  EXPECT_EQ(settings.FindInt("ResourceDir"), std::nullopt);
  EXPECT_EQ(settings.FindInt("Old"), std::nullopt);
  EXPECT_EQ(std::filesystem::status(file).permissions(), ForOwnerOnly);
}

TEST(FileSettings, StartEmptyIfTheFileIsDamaged) {
  const TempFolder folder;
  const auto file = folder.Path() / "settings.json";
  for (const char* damaged : {R"({"BattleCount": )", "[1]"}) {
    WriteFile(file, damaged);
    FileSettings settings(file);
    EXPECT_EQ(settings.FindInt("BattleCount"), std::nullopt);
    settings.Set("BattleCount", 1);
    EXPECT_EQ(ReadText(file.string() + ".broken"), damaged);
  }
}

TEST(Machine, KeepsItsDeviceId) {
  const TempFolder folder;
  const std::string id = Machine("test", folder.Path()).DeviceId();
  EXPECT_EQ(id.size(), 32u);
  EXPECT_EQ(Machine("test", folder.Path()).DeviceId(), id);
  EXPECT_EQ(std::filesystem::status(folder.Path() / "device").permissions(), ForOwnerOnly);
  EXPECT_NE(Machine("test", folder.Path() / "other").DeviceId(), id);

  WriteFile(folder.Path() / "device", "\xEF\xBB\xBF" + id + "\r\n");
  EXPECT_EQ(Machine("test", folder.Path()).DeviceId(), id);
}

TEST(Machine, FindsItsFolderAmongOtherFiles) {
  const TempFolder folder;
  const auto start = [&] { return Machine("test", folder.Path()).DataFolder(); };
  const std::string id = Machine("test", folder.Path()).DeviceId();
  EXPECT_EQ(start(), folder.Path());

  WriteFile(folder.Path() / "device", "Dear Ada, " + id + " is my number");
  WriteFile(folder.Path() / "arena1", "a file");
  for (int i = 0; i < 3; ++i) EXPECT_EQ(start(), folder.Path() / "arena2");
  EXPECT_THAT([&] { Machine("test", folder.Path() / "arena1"); },
              testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr("arena1\" is a file")));
}

TEST(Machine, ReturnsTheSystemLanguage) {
  const TempFolder folder;
  const Machine machine("test", folder.Path());
  for (const auto& [locale, language] : {std::pair("de_AT.UTF-8", "German"),
                                         {"zh_TW", "ChineseTraditional"},
                                         {"C", "Unknown"},
                                         {"eo", "Unknown"}}) {
    setenv("LANG", locale, 1);
    unsetenv("LANGUAGE");
    EXPECT_EQ(machine.SystemLanguage(), language) << locale;
  }
}

TEST(Machine, OpensOnlySafeAddresses) {
  const TempFolder folder;
  // In place of xdg-open, which would start a browser: makes a file with the name of the address. A script
  // wouldn't start on machines that run no programs in /tmp.
  std::filesystem::create_symlink("/usr/bin/touch", folder.Path() / "xdg-open");
  setenv("PATH", (folder.Path().string() + ":" + std::getenv("PATH")).c_str(), 1);
  const auto before = std::filesystem::current_path();
  std::filesystem::current_path(folder.Path());

  Machine machine("test", folder.Path());
  for (const char* address :
       {"file:///etc/passwd", "--help", "javascript:alert(1)", "https://a b", "https://a\n"}) {
    EXPECT_FALSE(machine.OpenAddress(address)) << address;
  }
  const std::string mail =
      "mailto:help@example.com?subject=Feedback&body=" + EscapeForAddress("$(id);'\n ö-");
  EXPECT_THAT(mail, testing::EndsWith("=%24%28id%29%3B%27%0A%20%C3%B6-"));
  EXPECT_TRUE(machine.OpenAddress(mail));
  for (int i = 0; i < 500 && !std::filesystem::exists(mail); ++i)
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
  EXPECT_TRUE(std::filesystem::exists(mail));
  std::filesystem::current_path(before);
}

TEST(Machine, ReportsLowMemory) {
  const TempFolder folder;
  int warnings = 0;
  SDL_Event event{.type = SDL_APP_LOWMEMORY};
  {
    Machine machine("test", folder.Path());
    machine.WhenMemoryIsLow([&warnings] { ++warnings; });
    SDL_PushEvent(&event);
  }
  SDL_PushEvent(&event);
  EXPECT_EQ(warnings, 1);
}

TEST(NotificationRecorder, KeepsOneForEachId) {
  NotificationRecorder notifications;
  notifications.Send({.Title = "Old"}, "channel", 0);
  notifications.Send({.Title = "New"}, "channel", 0);
  const int other = notifications.Send({.Title = "Other"}, "channel", std::nullopt);
  EXPECT_EQ(notifications.Scheduled().size(), 2u);
  EXPECT_EQ(notifications.Scheduled().at(0).Title, "New");
  notifications.CancelScheduled(other);
  EXPECT_EQ(notifications.Scheduled().size(), 1u);
}

TEST(AnalyticsRecorder, LogsEventsButNoKeys) {
  const TestLog log;
  AnalyticsRecorder analytics;
  analytics.Initialize("secret");
  analytics.LogEvent("before", {});
  analytics.SetLogging(true);
  analytics.LogEvent("match", {{"players", 4}, {"won", true}});
  EXPECT_THAT(log.Lines(), testing::ElementsAre(testing::HasSubstr("Initialized."),
                                                testing::HasSubstr("match, players: 4, won: true")));
}

}  // namespace
}  // namespace kelpo
