#pragma once

#include "foundation/ILogger.h"

namespace kelpo {

// Writes one fixed line at each level, to see where the log goes.
class LogTest {
 public:
  explicit LogTest(ILogger& logger) : _logger(logger) {}

  void TestTrace() { Trace(_logger, "This is test TRACE message"); }
  void TestDebug() { Debug(_logger, "This is test DEBUG message"); }
  void TestInfo() { Info(_logger, "This is test INFO message"); }
  void TestWarning() { Warn(_logger, "This is test WARNING message"); }
  void TestError() { Error(_logger, "This is test ERROR message"); }
  void TestCritical() { Fatal(_logger, "This is test CRITICAL message"); }

 private:
  ILogger& _logger;
};

}  // namespace kelpo
