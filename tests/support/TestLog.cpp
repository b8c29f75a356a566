#include "support/TestLog.h"

#include <gtest/gtest.h>

#include <atomic>
#include <cstdlib>
#include <deque>
#include <map>
#include <mutex>

#include "foundation/LogManager.h"
#include "foundation/Rnd.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

std::mutex lock;
std::vector<std::string> lines;
int readers = 0;  // with none, lines are formatted but not kept

class LineLogger final : public ILogger {
 public:
  explicit LineLogger(std::string_view name) : _name(name) {}

  bool IsEnabled(LogLevel level) const override { return level != LogLevel::None; }

  void Log(const LogEntry& entry) override {
    if (!IsEnabled(entry.Level)) return;
    static const char* const levels[] = {"Trace", "Debug", "Information", "Warning", "Error", "Critical"};
    std::string line = levels[static_cast<int>(entry.Level)];
    line += " " + _name + ": " + entry.Text.Format();
    if (entry.Exception != nullptr) line += std::string(" (") + entry.Exception->what() + ")";
    const std::lock_guard guard(lock);
    if (readers > 0) lines.push_back(std::move(line));
  }

 private:
  std::string _name;
};

class LineLoggerProvider final : public ILoggerProvider {
 public:
  ILogger& GetLogger(const TypeDescriptor& type) override {
    const std::lock_guard guard(lock);
    return _loggers.try_emplace(&type, type.Name()).first->second;
  }

 private:
  std::map<const TypeDescriptor*, LineLogger> _loggers;
};

}  // namespace

TestLog::TestLog() {
  const std::lock_guard guard(lock);
  _start = lines.size();
  ++readers;
}

TestLog::~TestLog() {
  const std::lock_guard guard(lock);
  if (--readers == 0) lines = {};
}

std::vector<std::string> TestLog::Lines() const {
  const std::lock_guard guard(lock);
  return {lines.begin() + static_cast<std::ptrdiff_t>(_start), lines.end()};
}

std::vector<std::string> TestLog::Complaints() const {
  std::vector<std::string> complaints = Lines();
  std::erase_if(complaints, [](const std::string& line) {
    return line.starts_with("Trace") || line.starts_with("Debug") || line.starts_with("Information");
  });
  return complaints;
}

}  // namespace kelpo

// The leak checker misinterprets thread-local variables of libraries that are loaded late, such as the
// graphics driver's, and crashes. It doesn't need this interceptor: it finds these variables in the loader's
// memory.
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

// Leaks of other libraries: D-Bus, which SDL uses on a desktop, and the software graphics driver.
extern "C" const char* __lsan_default_suppressions() { return "leak:libdbus-1.so\nleak:libgallium"; }

// Data races within the software graphics driver: Debian 12's is swrast_dri.so, Debian 13's libgallium.
extern "C" const char* __tsan_default_suppressions() { return "race:swrast_dri.so\nrace:libgallium"; }

int main(int argc, char** argv) {
  testing::InitGoogleTest(&argc, argv);
  setenv("SDL_AUDIODRIVER", "dummy", 1);  // no test is heard
  // Random numbers are the same in every run, unless SEED is set.
  kelpo::Rnd::DrawSeed = [] {
    static std::atomic next = kelpo::FromEnvironment("SEED", 1);
    return next++;
  };
  static kelpo::LineLoggerProvider provider;
  kelpo::LogManager::Initialize(provider);
  const kelpo::RxFacade rx;
  kelpo::RxExtensions::Initialize(rx);
  return RUN_ALL_TESTS();
}
