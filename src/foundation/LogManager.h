#pragma once

#include "foundation/ILogger.h"
#include "foundation/TypeRegistry.h"

namespace kelpo {

// Gives a class its logger. The provider decides the name.
class ILoggerProvider {
 public:
  virtual ~ILoggerProvider() = default;
  virtual ILogger& GetLogger(const TypeDescriptor& type) = 0;
};

// Gives every class its logger. GetLogger throws until start-up has installed the provider.
class LogManager {
 public:
  // The caller owns the provider, which must outlive everything that logs.
  static void Initialize(ILoggerProvider& provider) { _loggerProvider = &provider; }
  static bool IsInitialized() { return _loggerProvider != nullptr; }

  static ILogger& GetLogger(const TypeDescriptor& type);
  template <typename T>
  static ILogger& GetLogger() {
    return GetLogger(TypeOf<T>());
  }

 private:
  static inline ILoggerProvider* _loggerProvider = nullptr;
};

// The logger of T, fetched when it is first used: Warn(LogOf<Player>(), "Nobody answers.")
template <typename T>
ILogger& LogOf() {
  static ILogger& logger = LogManager::GetLogger<T>();
  return logger;
}

}  // namespace kelpo
