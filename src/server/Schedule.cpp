#include "server/Schedule.h"

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/ScheduleLocationDefs.h"

namespace kelpo {

ScheduleLocationS2C Schedule::Today() const {
  const ScheduleLocationDefs& defs = *BaseDataFacade::Instance().ScheduleLocationDefs;
  // If the machine's clock is wrong, the schedule may not have started yet.
  const auto day = std::max<TimeSpan::rep>((_clock.Now() - defs.ScheduleStart) / defs.ExpirationPeriod, 0);
  ScheduleLocationS2C today;
  today.ScheduleExpiration = defs.ScheduleStart + (day + 1) * defs.ExpirationPeriod;
  today.CurrentScheduleIndex = int(day % std::ssize(defs.LocationIds));
  const auto chosen = std::ranges::find(defs.LocationIds, _chosen);
  if (chosen != defs.LocationIds.end()) today.CurrentScheduleIndex = int(chosen - defs.LocationIds.begin());
  return today;
}

int Schedule::Level() const {
  return BaseDataFacade::Instance()
      .ScheduleLocationDefs->LocationIds[std::size_t(Today().CurrentScheduleIndex)];
}

}  // namespace kelpo
