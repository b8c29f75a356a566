#pragma once

#include <memory>
#include <mutex>
#include <unordered_map>

#include "foundation/IClock.h"
#include "foundation/LogManager.h"

namespace kelpo {

// Forwards lines to another log, but only the first MaxPerMinute per minute from each place in the code. So
// errors that players can cause again and again neither fill the disk nor hide others. The log also tells how
// many lines were left out.
class LimitedLog final : public ILoggerProvider {
 public:
  static constexpr int MaxPerMinute = 300;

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
