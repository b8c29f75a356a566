#include "match/Timer.h"

namespace kelpo {

void Timer::Start(TimeSpan duration) {
  Started = TimersService->GameNow;
  Duration = duration;
  IsStarted = true;
  StartRetrigger = !StartRetrigger;
}

}  // namespace kelpo
