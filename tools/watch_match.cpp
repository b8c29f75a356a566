// watch_match FOLDER [LOCATION [SECONDS...]]: lets four bots play a match, and saves pictures of what one of
// them sees at the given seconds.

#include <fmt/format.h>

#include <cstdlib>

#include "app/fixtures/TestGame.h"
#include "foundation/BackendLoggerProvider.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

using namespace kelpo;

int main(int count, char** arguments) {
  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  const RxFacade rx;
  RxExtensions::Initialize(rx);
  if (count < 2) return 2;
  TestGame game(count > 2 ? std::atoi(arguments[2]) : 1);
  if (!game.RunTo(MatchState::InProgress)) return 1;
  const DateTime start = game.Clock.Now();
  for (int i = 3; i < count; ++i) {
    const TimeSpan at = std::chrono::milliseconds(static_cast<int>(1000 * std::atof(arguments[i])));
    game.RunUntil([&] { return game.Clock.Now() - start >= at; });
    game.Look().Save(fmt::format("{}/{}.png", arguments[1], arguments[i]));
  }
}
