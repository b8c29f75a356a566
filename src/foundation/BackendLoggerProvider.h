#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <unordered_map>
#include <vector>

#include "foundation/LogManager.h"

namespace kelpo {

// Where log lines go, from which level on, and what they look like. Layouts are spdlog's patterns with
// one placeholder more: %* is the place in the code, as "TestLauncher.SelectServer".
struct LogTarget {
  std::string File;  // empty: the console
  LogLevel Level = LogLevel::Trace;
  std::string Layout = "%H:%M:%S.%e %^%-5l%$ %n %* | %v";
};

// Loggers that write through spdlog, each named for its class: Game_Client_Plinth_TestLauncher.
class BackendLoggerProvider final : public ILoggerProvider {
 public:
  explicit BackendLoggerProvider(const std::vector<LogTarget>& targets);
  ~BackendLoggerProvider() override;

  ILogger& GetLogger(const TypeDescriptor& type) override;

 private:
  struct Sinks;

  std::unique_ptr<Sinks> _sinks;
  std::mutex _lock;
  std::unordered_map<const TypeDescriptor*, std::unique_ptr<ILogger>> _loggers;
};

}  // namespace kelpo
