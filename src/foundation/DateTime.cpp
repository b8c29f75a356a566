#include "foundation/DateTime.h"

#include <fmt/format.h>

#include <cstdio>
#include <stdexcept>

namespace kelpo {
namespace {

using std::chrono::days;

constexpr std::int64_t TicksPerSecond = TimeSpan::period::den;

// From the start of the year 1 to the system clock's own start in 1970.
constexpr TimeSpan SystemStart = std::chrono::sys_days{std::chrono::year{1970} / 1 / 1} -
                                 std::chrono::sys_days{std::chrono::year{1} / 1 / 1};

// Adds decimals of a second, such as ".25", to `time`. Returns false if the text is neither that nor empty.
bool ReadDecimals(std::string_view text, TimeSpan& time) {
  if (text.empty()) return true;
  if (text.size() < 2 || text[0] != '.') return false;
  std::int64_t unit = TicksPerSecond;
  for (const char digit : text.substr(1)) {
    if (digit < '0' || digit > '9') return false;
    unit /= 10;
    time += TimeSpan{(digit - '0') * unit};
  }
  return true;
}

}  // namespace

Calendar::time_point Calendar::now() {
  return time_point{SystemStart + std::chrono::duration_cast<TimeSpan>(
                                      std::chrono::system_clock::now().time_since_epoch())};
}

std::string ToText(DateTime time) {
  const auto sinceStart = time.time_since_epoch();
  const auto day = std::chrono::floor<days>(sinceStart);
  const std::chrono::year_month_day date{std::chrono::sys_days{day - std::chrono::floor<days>(SystemStart)}};
  const std::chrono::hh_mm_ss clock{sinceStart - day};
  return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:07}Z", int{date.year()}, unsigned{date.month()},
                     unsigned{date.day()}, clock.hours().count(), clock.minutes().count(),
                     clock.seconds().count(), clock.subseconds().count());
}

DateTime ParseDateTime(const std::string& text) {
  int year = 0, hour = 0, minute = 0, second = 0, end = 0;
  unsigned month = 0, day = 0;
  std::sscanf(text.c_str(), "%4d-%2u-%2uT%2d:%2d:%2d%n", &year, &month, &day, &hour, &minute, &second, &end);
  const std::chrono::year_month_day date{std::chrono::year{year}, std::chrono::month{month},
                                         std::chrono::day{day}};
  TimeSpan time = std::chrono::hours{hour} + std::chrono::minutes{minute} + std::chrono::seconds{second};
  std::string_view rest = std::string_view{text}.substr(end);
  if (rest.ends_with('Z')) rest.remove_suffix(1);
  const bool hasNegativeTime = text.find('-', text.find('T')) != std::string::npos;  // sscanf reads signs
  if (end == 0 || year < 1 || !date.ok() || hasNegativeTime || time >= days{1} || !ReadDecimals(rest, time)) {
    throw std::invalid_argument(fmt::format("\"{}\" is not a date and time", text));
  }
  return DateTime{SystemStart + std::chrono::sys_days{date}.time_since_epoch() + time};
}

std::string ToText(TimeSpan span) {
  const auto day = std::chrono::duration_cast<days>(span);
  const std::chrono::hh_mm_ss clock{span - day};
  std::string text = span < TimeSpan::zero() ? "-" : "";
  if (day != days::zero()) text += fmt::format("{}.", std::abs(day.count()));
  text += fmt::format("{:02}:{:02}:{:02}", clock.hours().count(), clock.minutes().count(),
                      clock.seconds().count());
  if (clock.subseconds() != TimeSpan::zero()) text += fmt::format(".{:07}", clock.subseconds().count());
  return text;
}

TimeSpan ParseTimeSpan(const std::string& text) {
  const bool isNegative = text.starts_with('-');
  const char* start = text.c_str() + isNegative;
  int day = 0, hour = 0, minute = 0, second = 0, end = 0;
  if (std::sscanf(start, "%8d.%2d:%2d:%2d%n", &day, &hour, &minute, &second, &end) < 4) {
    day = end = 0;
    std::sscanf(start, "%2d:%2d:%2d%n", &hour, &minute, &second, &end);
  }
  const std::chrono::seconds whole =
      days{day} + std::chrono::hours{hour} + std::chrono::minutes{minute} + std::chrono::seconds{second};
  TimeSpan decimals{};
  const bool isRead =
      end > 0 && text.find('-', 1) == std::string::npos && ReadDecimals(start + end, decimals);
  if (!isRead || whole > std::chrono::floor<std::chrono::seconds>(TimeSpan::max()) ||
      decimals > TimeSpan::max() - whole) {
    throw std::invalid_argument(fmt::format("\"{}\" is not a time span", text));
  }
  return isNegative ? -(whole + decimals) : whole + decimals;
}

}  // namespace kelpo
