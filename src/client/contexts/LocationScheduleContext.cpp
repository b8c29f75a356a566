#include "client/contexts/LocationScheduleContext.h"

#include "client/link/GameServerAPI.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/ScheduleLocationDefs.h"

namespace kelpo {

// Begins with what is known, so that the menu is complete before the server answers.
Coroutine LocationScheduleContext::Initialize() {
  if (Api.Schedule) OnSchedule(*Api.Schedule);
  Api.HandleMessage(this, &LocationScheduleContext::OnSchedule);
  Api.GetScheduleLocation();
  co_return;
}

const List<int>& LocationScheduleContext::LocationsIdsByDays() const {
  return BaseDataFacade::Instance().ScheduleLocationDefs->LocationIds;
}

void LocationScheduleContext::OnSchedule(const ScheduleLocationS2C& schedule) {
  const auto day = static_cast<std::size_t>(schedule.CurrentScheduleIndex);
  CurrentDay = schedule.CurrentScheduleIndex;
  if (day < LocationsIdsByDays().size()) CurrentLocationId = LocationsIdsByDays()[day];
  _countdown.Dispose();
  _countdown = Run(CountDown([end = schedule.ScheduleExpiration] { return end; }, TimeLeft));
}

}  // namespace kelpo
