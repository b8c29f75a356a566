#include "protocol/AppDomainExceptionHandler.h"

#include <cstdlib>

#include "foundation/LogManager.h"

namespace kelpo {
namespace {

void LogUncaught() {
  constexpr auto Text = "CurrentDomain_UnhandledException IsTerminating: True";
  try {
    if (const auto thrown = std::current_exception()) std::rethrow_exception(thrown);
    Error(LogOf<AppDomainExceptionHandler>(), Text);
  } catch (const std::exception& e) {
    Error(LogOf<AppDomainExceptionHandler>(), Text, e);
  } catch (...) {
    Error(LogOf<AppDomainExceptionHandler>(), Text);
  }
  std::abort();
}

}  // namespace

AppDomainExceptionHandler::AppDomainExceptionHandler(std::string process)
    : _process(std::move(process)), _previous(std::set_terminate(LogUncaught)) {}

AppDomainExceptionHandler::~AppDomainExceptionHandler() {
  std::set_terminate(_previous);
  Error(LogOf<AppDomainExceptionHandler>(), "CurrentDomainOnProcessExit. Sender: " + _process);
}

}  // namespace kelpo
