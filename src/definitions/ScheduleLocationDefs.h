#pragma once

#include <cstdint>

#include "protocol/Record.h"

namespace kelpo {

// The schedule of levels. The server tells the clients the current index into LocationIds.
struct ScheduleLocationDefs {
  TimeSpan ExpirationPeriod = ParseTimeSpan("1.00:00:00");
  DateTime ScheduleStart = ParseDateTime("2020-07-20T00:00:00Z");
  List<std::int32_t> LocationIds;

  RECORD(ScheduleLocationDefs, "Game.Common.StaticData.Models", ExpirationPeriod, ScheduleStart, LocationIds)
};

}  // namespace kelpo
