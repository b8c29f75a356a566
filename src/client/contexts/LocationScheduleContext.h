#pragma once

#include "client/contexts/ContextBase.h"
#include "protocol/ConnectionMessages.h"

namespace kelpo {

// Which level is played today, and for how long.
class LocationScheduleContext final : public ContextBase {
 public:
  using ContextBase::ContextBase;

  Reactive<int> CurrentLocationId{this, "CurrentLocationId"};
  Reactive<int> CurrentDay{this, "CurrentDay"};  // of the schedule, from 0 on
  Reactive<int> TimeLeft{this, "TimeLeft"};      // seconds

  // The level of each day of the schedule.
  const List<int>& LocationsIdsByDays() const;

 private:
  Coroutine Initialize() override;
  void OnSchedule(const ScheduleLocationS2C& schedule);

  Disposable _countdown;
};

}  // namespace kelpo
