#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "foundation/DateTime.h"

namespace kelpo {

// Formats numbers and times by the format strings in the game's definitions and texts. The decimal point is a
// point in every language. What makes no sense in a format is printed as it is.

// "0.0#": at least one decimal, at most two, halves away from zero. "+0;-0;none": for numbers above zero,
// below it, and zero itself. "0,.0": in thousands. Other characters are printed as they are; so is any
// character in quotes or after a backslash. "D3": three digits or more; "F1": one decimal; "P0": a percentage
// without decimals, "P" with two.
std::string FormatNumber(float number, std::string_view format);
std::string FormatNumber(int number, std::string_view format);

// "{0:0.0} of {1}": inserts the first part, as a number with one decimal, and the second one. Tags for the
// localizer, such as {{SECONDS}}, may also be written with doubled braces: {{{{SECONDS}}}}.
std::string FormatText(std::string_view text,
                       const std::vector<std::variant<int, float, std::string>>& parts);

// "dd.MM.yyyy HH:mm:ss", in any order. Both h and H are the hour from 0 to 23.
std::string FormatTime(DateTime time, std::string_view format);

// A duration as "hh\:mm" or "mm\:ss". Larger units are dropped: with "mm\:ss", 90 minutes are "30:00".
std::string IntToTimeString(int seconds, std::string_view format);

}  // namespace kelpo
