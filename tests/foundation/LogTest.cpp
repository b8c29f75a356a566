#include "foundation/LogTest.h"

#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <optional>
#include <stdexcept>

#include "foundation/BackendLoggerProvider.h"
#include "foundation/CallSite.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

struct Launcher {};

// Runs before main, like the initializer of a logger in a static field: no provider is installed yet.
const std::string errorBeforeMain = [] {
  try {
    LogManager::GetLogger<Launcher>();
    return std::string("no error");
  } catch (const std::exception& exception) {
    return std::string(exception.what());
  }
}();

TEST(LogManager, ThrowsBeforeItIsInitialized) {
  EXPECT_EQ(errorBeforeMain, "LogManager is not initialized!");
  EXPECT_EQ(&LogManager::GetLogger<Launcher>(), &LogManager::GetLogger(TypeOf<Launcher>()));
}

TEST(Log, WritesAtTheRightLevel) {
  TestLog log;
  LogTest test(LogOf<Launcher>());
  test.TestTrace();
  test.TestDebug();
  test.TestInfo();
  test.TestWarning();
  test.TestError();
  test.TestCritical();
  EXPECT_THAT(log.Lines(), ElementsAre("Trace Launcher: This is test TRACE message",
                                       "Debug Launcher: This is test DEBUG message",
                                       "Information Launcher: This is test INFO message",
                                       "Warning Launcher: This is test WARNING message",
                                       "Error Launcher: This is test ERROR message",
                                       "Critical Launcher: This is test CRITICAL message"));
}

class BackendLoggerTest : public testing::Test {
 protected:
  BackendLoggerTest() { Types().Add<Launcher>("Game.Client.Launcher"); }
  ~BackendLoggerTest() override { std::filesystem::remove(_file); }

  ILogger& Logger(LogLevel level, std::string layout) {
    _provider.emplace(std::vector<LogTarget>{{_file, level, std::move(layout)}});
    return _provider->GetLogger(TypeOf<Launcher>());
  }

  std::string Written() {
    _provider.reset();
    std::ifstream file(_file);
    return std::string(std::istreambuf_iterator<char>(file), {});
  }

 private:
  const std::string _file = testing::TempDir() + "kelpo_log_test_" + std::to_string(getpid());
  std::optional<BackendLoggerProvider> _provider;
};

TEST_F(BackendLoggerTest, WritesTheTextAsItIs) {
  ILogger& logger = Logger(LogLevel::Debug, "%l %n %* %v");
  Info(logger, "{0} %v {");
  Error(logger, "stuck", std::runtime_error("rusty"));
  logger.Log({.Level = LogLevel::Debug, .Text = "five", .Event = {5, "Door"}});

  EXPECT_EQ(Written(),
            "info Game_Client_Launcher BackendLoggerTest_WritesTheTextAsItIs_Test.TestBody {0} %v {\n"
            "error Game_Client_Launcher BackendLoggerTest_WritesTheTextAsItIs_Test.TestBody stuck\n"
            "  std::runtime_error: rusty\n"
            "debug Game_Client_Launcher BackendLoggerTest_WritesTheTextAsItIs_Test.TestBody "
            "five EventId,Id=5 EventId,Name=Door\n");
}

TEST_F(BackendLoggerTest, FormatsOnlyWrittenLines) {
  ILogger& logger = Logger(LogLevel::Warning, "%v");
  int formatted = 0;
  const auto format = [&] { return "line " + std::to_string(++formatted); };
  Info(logger, format);
  Warn(logger, format);
  logger.Log({LogLevel::None, format});
  logger.Log({static_cast<LogLevel>(-1), format});

  EXPECT_FALSE(logger.IsEnabled(LogLevel::None));
  EXPECT_EQ(Written(), "line 1\nline 2\n");
}

TEST_F(BackendLoggerTest, SurvivesALineThatCannotBeFormatted) {
  ILogger& logger = Logger(LogLevel::Trace, "%v");
  Warn(logger, []() -> std::string { throw std::runtime_error("no profile"); });
  Warn(logger, []() -> std::string { throw 7; });

  EXPECT_EQ(Written(),
            "This line could not be formatted: no profile\n"
            "This line could not be formatted: unknown error\n");
}

TEST(BackendLogger, WorksWithoutItsFile) {
  BackendLoggerProvider provider({{"/dev/null/log", LogLevel::Error}});
  EXPECT_TRUE(provider.GetLogger(TypeOf<Launcher>()).IsEnabled(LogLevel::Error));
}

TEST(CallSite, NamesClassAndMethod) {
  EXPECT_EQ(FormatCallSite("virtual void kelpo::Launcher::Select(int) const"), "Launcher.Select");
  EXPECT_EQ(FormatCallSite("std::map<int, std::pair<int, int> > kelpo::{anonymous}::Free(T) [with T = int]"),
            "Free");
  EXPECT_EQ(FormatCallSite("void kelpo::(anonymous namespace)::Door::Open()"), "Door.Open");  // by clang
  EXPECT_EQ(FormatCallSite("kelpo::Launcher::Launcher()"), "Launcher.Launcher");
  EXPECT_EQ(FormatCallSite("kelpo::Launcher::Run()::<lambda(int)>"), "Launcher.Run");
}

}  // namespace
}  // namespace kelpo
