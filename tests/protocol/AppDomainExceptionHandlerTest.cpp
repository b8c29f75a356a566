#include <gmock/gmock.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <stdexcept>
#include <thread>

#include "protocol/AppDomainExceptionHandler.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(AppDomainExceptionHandler, LogsTheExit) {
  TestLog log;
  {
    const AppDomainExceptionHandler handler("server");
  }
  EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("CurrentDomainOnProcessExit. Sender: server")));
}

// Prints the log on SIGABRT: the test's log is lost when the process ends.
void FailUncaught() {
  static TestLog log;
  std::signal(SIGABRT, [](int) {
    for (const auto& line : log.Lines()) std::fprintf(stderr, "%s\n", line.c_str());
    std::_Exit(1);
  });
  const AppDomainExceptionHandler handler("server");
  std::thread([] { throw std::runtime_error("the roof fell in"); }).join();
}

TEST(AppDomainExceptionHandler, LogsUncaughtExceptions) {
  EXPECT_DEATH(FailUncaught(), "CurrentDomain_UnhandledException IsTerminating: True \\(the roof fell in\\)");
}

}  // namespace
}  // namespace kelpo
