#pragma once

#include <chrono>
#include <string>
#include <string_view>

#include "foundation/TimeSpan.h"

namespace kelpo {

// A clock that counts from the start of the year 1, in steps of 100 ns. It has no time zones: times from a
// server are UTC, and so is now().
struct Calendar {
  using duration = TimeSpan;
  using rep = duration::rep;
  using period = duration::period;
  using time_point = std::chrono::time_point<Calendar>;
  static constexpr bool is_steady = false;

  static time_point now();
};

// A point in time; by default the start of the year 1.
using DateTime = Calendar::time_point;

inline constexpr DateTime LastDateTime{TimeSpan{3'155'378'975'999'999'999}};  // the end of the year 9999

// "2020-07-20T00:00:00.0000000Z"; parsing accepts any number of decimals, or none. Both parsers throw
// std::invalid_argument for other texts.
std::string ToText(DateTime time);
DateTime ParseDateTime(const std::string& text);

// "1.00:00:00", "-00:00:01.5000000": days and decimals only where there are any.
std::string ToText(TimeSpan span);
TimeSpan ParseTimeSpan(const std::string& text);

}  // namespace kelpo
