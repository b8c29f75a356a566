#pragma once

#include <concepts>
#include <exception>
#include <source_location>
#include <string>
#include <string_view>

namespace kelpo {

enum class LogLevel { Trace, Debug, Information, Warning, Error, Critical, None };

// The text of a log line: a ready text, or a function that makes it. The function is only called if the line
// is written; if it throws, the log says so instead. Only valid during the log call.
class LogText {
 public:
  template <std::convertible_to<std::string_view> T>
  LogText(const T& text) : _text(text) {}

  template <std::invocable F>
  LogText(const F& format)
      : _source(&format),
        _format([](const void* source) { return std::string((*static_cast<const F*>(source))()); }) {}

  std::string Format() const { return _format == nullptr ? std::string(_text) : _format(_source); }

 private:
  std::string_view _text;
  const void* _source = nullptr;
  std::string (*_format)(const void*) = nullptr;
};

struct EventId {
  int Id = 0;
  std::string_view Name;
};

struct LogEntry {
  LogLevel Level;
  LogText Text;  // written as it is: braces and percent signs mean nothing
  const std::exception* Exception = nullptr;
  std::source_location CallSite = std::source_location::current();
  EventId Event = {};
};

// A log under one name. Thread-safe; never throws because of what is logged.
class ILogger {
 public:
  virtual ~ILogger() = default;
  virtual bool IsEnabled(LogLevel level) const = 0;
  virtual void Log(const LogEntry& entry) = 0;
};

// Writes a line at its level:
//
//   Warn(logger, "Nobody answers.");
//   Error(logger, "The door is stuck.", exception);
template <LogLevel level>
struct WriteLine {
  void operator()(ILogger& logger, LogText text,
                  std::source_location callSite = std::source_location::current()) const {
    logger.Log({level, text, nullptr, callSite});
  }
  void operator()(ILogger& logger, LogText text, const std::exception& exception,
                  std::source_location callSite = std::source_location::current()) const {
    logger.Log({level, text, &exception, callSite});
  }
};

inline constexpr WriteLine<LogLevel::Trace> Trace;
inline constexpr WriteLine<LogLevel::Debug> Debug;
inline constexpr WriteLine<LogLevel::Information> Info;
inline constexpr WriteLine<LogLevel::Warning> Warn;
inline constexpr WriteLine<LogLevel::Error> Error;
inline constexpr WriteLine<LogLevel::Critical> Fatal;

}  // namespace kelpo
