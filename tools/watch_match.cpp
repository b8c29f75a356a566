// Lets four bots play a match and saves pictures of what one of them sees.

#include <fmt/format.h>

#include <CLI/CLI.hpp>

#include "app/fixtures/TestGame.h"
#include "foundation/BackendLoggerProvider.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

using namespace kelpo;

int main(int count, char** arguments) {
  std::string folder;
  int location = 1;
  std::vector<double> times{5, 20, 60};
  CLI::App app("Lets four bots play a match and saves pictures of what one of them sees.");
  app.option_defaults()->always_capture_default();
  app.add_option("FOLDER", folder, "Where to save the pictures")->required()->check(CLI::ExistingDirectory);
  app.add_option("--location", location, "The arena")->check(CLI::PositiveNumber);
  app.add_option("--at", times, "Seconds after the start of the match, one picture each");
  CLI11_PARSE(app, count, arguments);

  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  const RxFacade rx;
  RxExtensions::Initialize(rx);
  TestGame game(location);
  if (!game.RunTo(MatchState::InProgress)) {
    fmt::print(stderr, "No match has started within five minutes of game time\n");
    return 1;
  }
  const DateTime start = game.Clock.Now();
  for (const double seconds : times) {
    const TimeSpan at = std::chrono::milliseconds(static_cast<int>(1000 * seconds));
    game.RunUntil([&] { return game.Clock.Now() - start >= at; });
    game.Look().Save(fmt::format("{}/{}.png", folder, seconds));
  }
}
