#include "foundation/BackendLoggerProvider.h"

#include <spdlog/logger.h>
#include <spdlog/pattern_formatter.h>
#include <spdlog/sinks/basic_file_sink.h>
#include <spdlog/sinks/stdout_color_sinks.h>

#include <algorithm>

#include "foundation/CallSite.h"
#include "foundation/TypeName.h"

namespace kelpo {
namespace {

// LogLevel has the same levels as spdlog, in the same order (None is `off`). Invalid ones count as critical.
spdlog::level::level_enum ConvertLevel(LogLevel level) {
  if (level < LogLevel::Trace || level > LogLevel::None) return spdlog::level::critical;
  return static_cast<spdlog::level::level_enum>(level);
}

// The placeholder %* of a layout: class and method that write the line.
class FormattedCallSite final : public spdlog::custom_flag_formatter {
 public:
  void format(const spdlog::details::log_msg& message, const std::tm&, spdlog::memory_buf_t& line) override {
    if (message.source.funcname == nullptr) return;
    const std::string callSite = FormatCallSite(message.source.funcname);
    line.append(callSite.data(), callSite.data() + callSite.size());
  }
  std::unique_ptr<custom_flag_formatter> clone() const override {
    return std::make_unique<FormattedCallSite>();
  }
};

spdlog::sink_ptr OpenSink(const std::string& file) {
  if (!file.empty()) {
    try {
      return std::make_shared<spdlog::sinks::basic_file_sink_mt>(file, true);
    } catch (const spdlog::spdlog_ex&) {
      // The game must also start without its log file: use the console.
    }
  }
  return std::make_shared<spdlog::sinks::stderr_color_sink_mt>();
}

spdlog::sink_ptr MakeSink(const LogTarget& target) {
  spdlog::sink_ptr sink = OpenSink(target.File);
  auto layout = std::make_unique<spdlog::pattern_formatter>();
  layout->add_flag<FormattedCallSite>('*').set_pattern(target.Layout);
  sink->set_formatter(std::move(layout));
  sink->set_level(ConvertLevel(target.Level));
  return sink;
}

std::string TextOf(const LogEntry& entry) {
  std::string text = entry.Text.Format();
  if (entry.Event.Id != 0 || !entry.Event.Name.empty()) {
    text +=
        " EventId,Id=" + std::to_string(entry.Event.Id) + " EventId,Name=" + std::string(entry.Event.Name);
  }
  if (entry.Exception != nullptr) {
    text += "\n  " + GetTypeName(*entry.Exception) + ": " + entry.Exception->what();
  }
  return text;
}

class BackendLoggerWrapper final : public ILogger {
 public:
  BackendLoggerWrapper(std::string name, const std::vector<spdlog::sink_ptr>& sinks)
      : _logger(std::move(name), sinks.begin(), sinks.end()) {
    auto level = spdlog::level::off;
    for (const spdlog::sink_ptr& sink : sinks) level = std::min(level, sink->level());
    _logger.set_level(level);
    _logger.flush_on(spdlog::level::warn);
  }

  bool IsEnabled(LogLevel level) const override {
    return level != LogLevel::None && _logger.should_log(ConvertLevel(level));
  }

  // Never throws: a line that can't be formatted or written must not end the match.
  void Log(const LogEntry& entry) override {
    if (!IsEnabled(entry.Level)) return;
    try {
      Write(entry, TextOf(entry));
    } catch (const std::exception& exception) {
      WriteFailure(entry, exception.what());
    } catch (...) {
      WriteFailure(entry, "unknown error");
    }
  }

 private:
  void Write(const LogEntry& entry, std::string_view text) {
    const spdlog::source_loc callSite(entry.CallSite.file_name(), static_cast<int>(entry.CallSite.line()),
                                      entry.CallSite.function_name());
    _logger.log(callSite, ConvertLevel(entry.Level), spdlog::string_view_t(text.data(), text.size()));
  }

  void WriteFailure(const LogEntry& entry, std::string_view reason) noexcept {
    try {
      Write(entry, "This line could not be formatted: " + std::string(reason));
    } catch (...) {
      // There is nowhere left to report this.
    }
  }

  spdlog::logger _logger;
};

std::string NameLogger(std::string_view fullName) {
  const std::string_view outer = fullName.substr(0, fullName.find_first_of("<+"));
  std::string name(outer.substr(0, outer.rfind('.') + 1));
  std::replace(name.begin(), name.end(), '.', '_');
  return name + ShortName(fullName);
}

}  // namespace

struct BackendLoggerProvider::Sinks {
  std::vector<spdlog::sink_ptr> all;
};

BackendLoggerProvider::BackendLoggerProvider(const std::vector<LogTarget>& targets)
    : _sinks(std::make_unique<Sinks>()) {
  for (const LogTarget& target : targets) _sinks->all.push_back(MakeSink(target));
}

BackendLoggerProvider::~BackendLoggerProvider() = default;

ILogger& BackendLoggerProvider::GetLogger(const TypeDescriptor& type) {
  const std::lock_guard lock(_lock);
  std::unique_ptr<ILogger>& logger = _loggers[&type];
  if (logger == nullptr) {
    logger = std::make_unique<BackendLoggerWrapper>(NameLogger(type.FullName()), _sinks->all);
  }
  return *logger;
}

}  // namespace kelpo
