#pragma once

#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "foundation/DateTime.h"

namespace kelpo {

// Texts by the formats that stand in the game's definitions and texts. The decimal point is a point in every
// language. What makes no sense in a format shows itself.

// "0.0#": at least one decimal, at most two, halves away from zero. "+0;-0;none": for numbers above zero,
// below it, and zero itself. "0,.0": in thousands. Other signs stand for themselves; in quotes, or behind a
// backslash, any sign does. "D3": three digits or more; "F1": one decimal; "P0": a percentage without
// decimals, "P" with two.
std::string FormatNumber(float number, std::string_view format);
std::string FormatNumber(int number, std::string_view format);

// "{0:0.0} of {1}" with the first and the second in their places.
std::string FormatText(std::string_view text,
                       const std::vector<std::variant<int, float, std::string>>& parts);

// "dd.MM.yyyy HH:mm:ss", in any order. Both h and H are the hour from 0 to 23.
std::string FormatTime(DateTime time, std::string_view format);

// How long it lasts, as "hh\:mm" or "mm\:ss". What is longer than the largest of these is dropped.
std::string IntToTimeString(int seconds, std::string_view format);

}  // namespace kelpo
