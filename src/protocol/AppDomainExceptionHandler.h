#pragma once

#include <exception>
#include <string>

namespace kelpo {

// Writes into the log what ends a process: an exception that nobody caught, or the orderly exit, which is the
// end of this object. Made once, at the start of a server's main.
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
