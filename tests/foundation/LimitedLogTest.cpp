#include <gmock/gmock.h>

#include "foundation/LimitedLog.h"
#include "foundation/fixtures/TestClock.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

struct Gate {};

// Repeated lines from one place don't hide others, and the log tells how many of them were left out.
TEST(LimitedLog, ReportsHowManyLinesWereLeftOut) {
  const TestLog log;
  TestClock clock;
  struct : ILoggerProvider {
    ILogger& GetLogger(const TypeDescriptor& type) override { return LogManager::GetLogger(type); }
  } target;
  LimitedLog limited(target, clock);
  ILogger& logger = limited.GetLogger(TypeOf<Gate>());
  const auto knock = [&logger] { Warn(logger, "Knock!"); };

  for (int i = 0; i < 1000; ++i) knock();
  Warn(logger, "Fire!");
  clock.Pass(1min);
  knock();
  knock();

  std::vector<std::string> lines = log.Lines();
  ASSERT_EQ(lines.size(), LimitedLog::MaxPerMinute + 3u);
  lines.erase(lines.begin(), lines.end() - 5);
  EXPECT_THAT(lines, testing::ElementsAre(
                         "Warning Gate: Knock!",
                         "Warning Gate: Knock! (more lines from here will be omitted for a minute)",
                         "Warning Gate: Fire!", "Warning Gate: Knock! (700 lines from here were omitted)",
                         "Warning Gate: Knock!"));
}

}  // namespace
}  // namespace kelpo
