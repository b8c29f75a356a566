#include <gmock/gmock.h>

#include <future>

#include "protocol/SmartLock.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

TEST(SmartLock, ReportsTheOwnerAfterTheTimeout) {
  SmartLock lock("door");
  const auto first = lock.TryTake(1ms, "guest");
  const auto again = lock.TryTake(1ms, "guest again");

  TestLog log;
  std::async(std::launch::async, [&] {
    lock.Release();  // does nothing: this thread doesn't hold the lock
    EXPECT_THROW(lock.TryTake(1ms, "other"), std::runtime_error);
  }).wait();
  EXPECT_THAT(log.Lines(),
              ElementsAre(HasSubstr("Can not acquiring lock 'door' taken by 'guest again / Active'")));
}

TEST(SmartLock, IsReleasedWithItsLocker) {
  SmartLock lock("door");
  {
    auto locker = lock.TryTake(1ms, "guest");
    locker.Release();
    EXPECT_EQ(locker.ToText(), "guest / Released");
  }
  std::async(std::launch::async, [&] { lock.TryTake(1ms, "other"); }).get();
}

}  // namespace
}  // namespace kelpo
