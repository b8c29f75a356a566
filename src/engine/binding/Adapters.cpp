#include "engine/binding/Adapters.h"

#include <fmt/format.h>

#include <cstdio>
#include <map>
#include <sstream>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/widgets/Button.h"
#include "foundation/DateTime.h"
#include "foundation/ParseColor.h"
#include "foundation/TextFormat.h"
#include "foundation/TypeName.h"

namespace kelpo {

namespace {

// The text after the adapter's name, as a whole or word by word.
struct Options {
  std::string Text;

  std::string Word(int index) const {
    std::string_view rest = Text;
    for (; index > 0; --index) rest.remove_prefix(std::min(rest.find(' '), rest.size() - 1) + 1);
    return std::string(rest.substr(0, rest.find(' ')));
  }
  Color Tint(int index) const {
    if (const auto color = ParseColor(Word(index))) return *color;
    throw std::runtime_error("\"" + Word(index) + "\" isn't a colour such as \"#FF8000\".");
  }
  ButtonColors Tints(int first) const {
    return {Tint(first), Tint(first + 1), Tint(first + 2), Tint(first + 3)};
  }
};

template <typename TIn, typename Convert>
Adapter From(Convert convert) {
  return [convert](const Value& value) {
    if (const TIn* input = value.If<TIn>()) return Value(convert(*input));
    throw std::runtime_error("The value is a " + ShortName(TypeName(value.Type())) +
                             ", but the adapter needs a " + ShortName(TypeName(typeid(TIn))) + ".");
  };
}

template <typename T>
Adapter Choose(T yes, T no) {
  return From<bool>([yes, no](bool value) { return value ? yes : no; });
}

// A button's default colours, with the given colour for one of its states.
Adapter TintState(const std::string& state) {
  return From<Color>([state](const Color& color) {
    ButtonColors colors;
    colors.Members([&](const char* name, Color& tint) {
      if (name == state) tint = color;
    });
    return colors;
  });
}

Adapter FormatFloat(const Options& options) {
  return From<float>([format = options.Text](float number) { return FormatNumber(number, format); });
}

// Ignores blanks around the number, but throws for "12 apples".
template <typename T>
T ParseNumber(const std::string& text) {
  std::istringstream stream(text);
  T number{};
  if (!(stream >> number) || !(stream >> std::ws).eof())
    throw std::invalid_argument("\"" + text + "\" isn't a number.");
  return number;
}

// Spreadsheets count days from this date, 30 December 1899.
constexpr DateTime FirstDay{TimeSpan{599'264'352'000'000'000}};
using Days = std::chrono::duration<double, std::ratio<86400>>;
float ToDays(DateTime time) { return static_cast<float>(Days(time - FirstDay).count()); }
DateTime FromDays(float days) { return FirstDay + std::chrono::duration_cast<TimeSpan>(Days(days)); }

// "24.12.2026 18:30", or "12/24/2026 6:30 PM" in "en-US", where the month comes first. Dates that start with
// the year are understood in every culture.
DateTime ParseDate(const std::string& text, const std::string& culture) {
  int first = 0, second = 0, third = 0, hour = 0, minute = 0, seconds = 0;
  std::sscanf(text.c_str(), "%4d%*[-./ ]%4d%*[-./ ]%4d%*[ ,T]%2d:%2d:%2d", &first, &second, &third, &hour,
              &minute, &seconds);
  if (text.ends_with("M")) hour = hour % 12 + (text.ends_with("PM") ? 12 : 0);
  if (first > 31) {
    std::swap(first, third);
  } else if (culture.empty() || culture == "en-US") {
    std::swap(first, second);
  }
  return ParseDateTime(
      fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", third, second, first, hour, minute, seconds));
}

const std::map<std::string_view, Adapter (*)(const Options&)>& All() {
  static const std::map<std::string_view, Adapter (*)(const Options&)> all{
      {"BoolInversion", [](const Options&) { return From<bool>([](bool value) { return !value; }); }},
      {"BoolToColor", [](const Options& options) { return Choose(options.Tint(0), options.Tint(1)); }},
      {"BoolToColorBlock", [](const Options& options) { return Choose(options.Tints(0), options.Tints(4)); }},
      {"BoolToString", [](const Options& options) { return Choose(options.Word(0), options.Word(1)); }},
      {"ColorToColorBlock", [](const Options& options) { return TintState(options.Text); }},
      {"DateTimeToOADate", [](const Options&) { return From<DateTime>(&ToDays); }},
      {"DateTimeToString",
       [](const Options& options) {
         return From<DateTime>([format = options.Text](DateTime time) { return FormatTime(time, format); });
       }},
      {"FloatToDateTime", [](const Options&) { return From<float>(&FromDays); }},
      {"FloatToString", &FormatFloat},
      {"FromFloatToStringWithFormat", &FormatFloat},
      {"IntToString",
       [](const Options&) { return From<int>([](int number) { return std::to_string(number); }); }},
      {"StringCultureToDateTime",
       [](const Options& options) {
         return From<std::string>(
             [culture = options.Text](const std::string& date) { return ParseDate(date, culture); });
       }},
      {"StringEmptyToBool",
       [](const Options&) {
         return From<std::string>([](const std::string& text) { return !text.empty(); });
       }},
      {"StringToFloat", [](const Options&) { return From<std::string>(&ParseNumber<float>); }},
      {"StringToInt", [](const Options&) { return From<std::string>(&ParseNumber<int>); }},
  };
  return all;
}

}  // namespace

Adapter MakeAdapter(std::string_view text) {
  if (text.empty()) return [](const Value& value) { return value; };
  const std::string_view name = text.substr(0, text.find(' '));
  const auto found = All().find(name);
  if (found == All().end()) throw std::runtime_error("Adapter " + std::string(name) + " was not found!");
  return found->second({std::string(text.substr(std::min(name.size() + 1, text.size())))});
}

}  // namespace kelpo
