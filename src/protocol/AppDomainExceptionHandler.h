#pragma once

#include <exception>
#include <string>

namespace kelpo {

// Logs why the process ends: an uncaught exception, or a normal exit, which is when this object is destroyed.
// Create it once, at the start of a server's main.
class AppDomainExceptionHandler {
 public:
  explicit AppDomainExceptionHandler(std::string process);
  ~AppDomainExceptionHandler();

  AppDomainExceptionHandler(const AppDomainExceptionHandler&) = delete;

 private:
  std::string _process;
  std::terminate_handler _previous;
};

}  // namespace kelpo
