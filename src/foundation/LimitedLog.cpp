#include "foundation/LimitedLog.h"

#include <fmt/format.h>

#include <optional>
#include <utility>

namespace kelpo {

class LimitedLog::Logger final : public ILogger {
 public:
  Logger(ILogger& log, const IClock& clock) : _log(log), _clock(clock) {}

  bool IsEnabled(LogLevel level) const override { return _log.IsEnabled(level); }

  void Log(const LogEntry& entry) override {
    if (!IsEnabled(entry.Level)) return;
    const std::optional<std::string> remark = Count(entry.CallSite.line());
    if (!remark) return;
    const auto text = [&] { return entry.Text.Format() + *remark; };
    _log.Log({entry.Level, text, entry.Exception, entry.CallSite, entry.Event});
  }

 private:
  struct Place {
    DateTime Since;
    int Lines = 0;
  };

  // The remark to append to the next line from this place in the code; none if the line is left out.
  std::optional<std::string> Count(unsigned line) {
    const std::lock_guard lock(_lock);
    const DateTime now = _clock.Now();
    Place& place = _places[line];
    int missing = 0;
    if (now - place.Since >= 1min) missing = std::exchange(place, {now}).Lines - MaxPerMinute;
    if (++place.Lines > MaxPerMinute) return {};
    if (place.Lines == MaxPerMinute) return " (more lines from here will be omitted for a minute)";
    return missing > 0 ? fmt::format(" ({} lines from here were omitted)", missing) : "";
  }

  ILogger& _log;
  const IClock& _clock;
  std::mutex _lock;
  std::unordered_map<unsigned, Place> _places;  // by line number in the source file
};

LimitedLog::LimitedLog(ILoggerProvider& log, const IClock& clock) : _log(log), _clock(clock) {}

LimitedLog::~LimitedLog() = default;

ILogger& LimitedLog::GetLogger(const TypeDescriptor& type) {
  const std::lock_guard lock(_lock);
  std::unique_ptr<Logger>& logger = _loggers[&type];
  if (logger == nullptr) logger = std::make_unique<Logger>(_log.GetLogger(type), _clock);
  return *logger;
}

}  // namespace kelpo
