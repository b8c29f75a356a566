#pragma once

#include <memory>
#include <mutex>
#include <unordered_map>

#include "foundation/IClock.h"
#include "foundation/LogManager.h"

namespace kelpo {

// Passes on to another log what others write, but from each place in the code only the first lines of a
// minute. What players can cause again and again then neither fills the disk nor hides anything else. How
// much is missing stands there.
class LimitedLog final : public ILoggerProvider {
 public:
  static constexpr int MostInAMinute = 300;

  // Both must outlive it.
  LimitedLog(ILoggerProvider& log, const IClock& clock);
  ~LimitedLog() override;

  ILogger& GetLogger(const TypeDescriptor& type) override;

 private:
  class Logger;

  ILoggerProvider& _log;
  const IClock& _clock;
  std::mutex _lock;
  std::unordered_map<const TypeDescriptor*, std::unique_ptr<Logger>> _loggers;
};

}  // namespace kelpo
