// showcase BUNDLE: opens the window with the small arena.

#include "showcase/Showcase.h"

#include <fmt/format.h>

#include <stdexcept>

#include "engine/Application.h"
#include "foundation/BackendLoggerProvider.h"

int main(int count, char** arguments) {
  if (count != 2) {
    fmt::print(stderr, "Usage: showcase BUNDLE\n");
    return 2;
  }
  kelpo::BackendLoggerProvider log({{.Level = kelpo::LogLevel::Information}});
  kelpo::LogManager::Initialize(log);
  try {
    kelpo::Application application("Arena");
    if (application.Screen().Window() == nullptr) throw std::runtime_error("There is no display to play on.");
    const kelpo::Showcase showcase(application.TheStage(), arguments[1]);
    application.Run();
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
