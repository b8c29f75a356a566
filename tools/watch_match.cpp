// watch_match FOLDER [LOCATION [SECONDS...]]: lets four bots play and saves a picture of what one of them
// sees after so many seconds.

#include <fmt/format.h>

#include <cstdlib>

#include "engine/Application.h"
#include "foundation/BackendLoggerProvider.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "reactive/RxExtensions.h"
#include "reactive/RxFacade.h"

using namespace kelpo;

int main(int count, char** arguments) {
  BackendLoggerProvider log({{.Level = LogLevel::Information}});
  LogManager::Initialize(log);
  const RxFacade rx;
  RxExtensions::Initialize(rx);
  if (count < 2) return 2;
  Application application("match", 1280, 720, true);
  WatchedMatch match(application.TheStage(), count > 2 ? std::atoi(arguments[2]) : 1);
  float now = 0;
  for (int i = 3; i < count; ++i) {
    for (const float end = static_cast<float>(std::atof(arguments[i])); now < end && !match.IsOver();
         now += 0.016f)
      match.RunFrame();
    application.Screen().Read().Save(fmt::format("{}/{}.png", arguments[1], arguments[i]));
  }
}
