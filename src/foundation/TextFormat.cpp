#include "foundation/TextFormat.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <optional>
#include <utility>

namespace kelpo {

namespace {

// A number as it is written: "-12.34" is {true, "12", "34"}.
struct Decimal {
  bool IsNegative = false;
  std::string Whole, Part;

  // The shortest decimal that identifies the number among all of its type.
  explicit Decimal(auto number) {
    std::array<char, 64> place{};
    const char* end = nullptr;
    if constexpr (std::is_integral_v<decltype(number)>) {
      end = std::to_chars(place.begin(), place.end(), number).ptr;
    } else {
      end = std::to_chars(place.begin(), place.end(), number, std::chars_format::fixed).ptr;
    }
    std::string_view text(place.data(), static_cast<std::size_t>(end - place.data()));
    IsNegative = text.starts_with('-');
    text.remove_prefix(IsNegative ? 1 : 0);
    Whole = text.substr(0, text.find('.'));
    if (Whole.size() < text.size()) Part = text.substr(Whole.size() + 1);
  }

  void MakePercent() {
    Part.resize(std::max<std::size_t>(Part.size(), 2), '0');
    Whole += Part.substr(0, 2);
    Part.erase(0, 2);
    Whole.erase(0, std::min(Whole.find_first_not_of('0'), Whole.size() - 1));
  }

  void MakeThousands() {
    if (Whole.size() < 4) Whole.insert(0, 4 - Whole.size(), '0');
    Part.insert(0, Whole, Whole.size() - 3);
    Whole.resize(Whole.size() - 3);
  }

  // Rounds to at most `most` decimals, halves away from zero, and keeps at least `least`. Fills up with zeros
  // to at least `digits` digits before the point.
  void Round(std::size_t digits, std::size_t least, std::size_t most) {
    if (Part.size() > most) {
      bool isUp = Part[most] >= '5';
      Part.resize(most);
      for (std::string* digitsOf : {&Part, &Whole}) {
        for (auto digit = digitsOf->rbegin(); isUp && digit != digitsOf->rend(); ++digit) {
          isUp = *digit == '9';
          *digit = isUp ? '0' : static_cast<char>(*digit + 1);
        }
      }
      if (isUp) Whole.insert(0, 1, '1');
    }
    while (Part.size() > least && Part.back() == '0') Part.pop_back();
    if (Part.size() < least) Part.resize(least, '0');
    if (Whole == "0") Whole.clear();
    if (Whole.size() < digits) Whole.insert(0, digits - Whole.size(), '0');
  }

  bool IsZero() const { return (Whole + Part).find_first_not_of('0') == std::string::npos; }
  std::string Text() const { return Whole + (Part.empty() ? "" : "." + Part); }
  std::string SignedText() const { return (IsNegative && !IsZero() ? "-" : "") + Text(); }
};

// A character of a format. A quoted one is printed as it is.
struct FormatCharacter {
  char Value;
  bool IsQuoted;

  bool Is(std::string_view letters) const { return !IsQuoted && letters.find(Value) != letters.npos; }
};
using FormatCharacters = std::vector<FormatCharacter>;

FormatCharacters ReadFormat(std::string_view format) {
  FormatCharacters characters;
  char quote = 0;
  for (std::size_t i = 0; i < format.size(); ++i) {
    const bool isQuote = format[i] == '\'' || format[i] == '"';
    if (quote == 0 && format[i] == '\\' && i + 1 < format.size()) {
      characters.push_back({format[++i], true});
    } else if (isQuote && (quote == 0 || quote == format[i])) {
      quote = quote == 0 ? format[i] : 0;
    } else {
      characters.push_back({format[i], quote != 0});
    }
  }
  return characters;
}

// The section of "positive;negative;zero" that applies to this number.
FormatCharacters ChooseSection(const FormatCharacters& characters, const Decimal& number) {
  std::vector<FormatCharacters> sections(1);
  for (const FormatCharacter& character : characters) {
    if (character.Is(";")) {
      sections.emplace_back();
    } else {
      sections.back().push_back(character);
    }
  }
  const std::size_t wanted = number.IsZero() ? 2 : number.IsNegative ? 1 : 0;
  return sections[wanted < sections.size() ? wanted : 0];
}

std::string FormatByPattern(Decimal number, std::string_view format) {
  const FormatCharacters all = ReadFormat(format);
  FormatCharacters characters = ChooseSection(all, number);
  const auto isIn = [&](std::string_view letters) {
    return [letters](const FormatCharacter& character) { return character.Is(letters); };
  };
  auto point = std::ranges::find_if(characters, isIn("."));
  if (point != characters.begin() && point != characters.end() && std::prev(point)->Is(",")) {
    number.MakeThousands();
    point = characters.erase(std::prev(point));
  }
  if (std::ranges::any_of(characters, isIn("%"))) number.MakePercent();
  number.Round(std::count_if(characters.begin(), point, isIn("0")),
               std::count_if(point, characters.end(), isIn("0")),
               std::count_if(point, characters.end(), isIn("0#")));

  const bool hasOwnSection = number.IsNegative && std::ranges::any_of(all, isIn(";"));
  std::string text;
  bool isShown = false;
  for (const FormatCharacter& character : characters) {
    if (!character.Is("0#.")) {
      text += character.Value;
    } else if (!std::exchange(isShown, true)) {
      text += hasOwnSection ? number.Text() : number.SignedText();
    }
  }
  return text;
}

std::string Format(Decimal number, std::string_view format) {
  if (format.empty() || format == "G") return number.SignedText();
  int count = -1;
  const char* end = format.data() + format.size();
  const bool isShort = format.size() == 1 || std::from_chars(format.data() + 1, end, count).ptr == end;
  if (!isShort || std::string_view("DFP").find(format[0]) == std::string_view::npos)
    return FormatByPattern(std::move(number), format);

  const std::size_t decimals = format[0] == 'D' ? 0 : count < 0 ? 2 : std::min(count, 99);
  if (format[0] == 'P') number.MakePercent();
  number.Round(format[0] == 'D' ? std::clamp(count, 1, 99) : 1, decimals, decimals);
  return number.SignedText() + (format[0] == 'P' ? " %" : "");
}

}  // namespace

std::string FormatNumber(int number, std::string_view format) { return Format(Decimal(number), format); }
std::string FormatNumber(float number, std::string_view format) {
  return std::isfinite(number) ? Format(Decimal(number), format) : fmt::format("{}", number);
}

std::string FormatText(std::string_view text,
                       const std::vector<std::variant<int, float, std::string>>& parts) {
  std::string result;
  while (!text.empty()) {
    const std::size_t start = std::min(text.find_first_of("{}"), text.size());
    result += text.substr(0, start);
    text.remove_prefix(start);
    if (text.empty()) break;
    if (text.starts_with("{{{{") || text.starts_with("}}}}")) {
      result += text.substr(0, 2);
      text.remove_prefix(4);
      continue;
    }

    std::size_t index = parts.size();
    const std::size_t end = text.front() == '{' ? text.find('}') : text.npos;
    const std::string_view inside = end == text.npos ? "" : text.substr(1, end - 1);
    const std::string_view format = inside.substr(std::min(inside.find(':'), inside.size()));
    const char* behind = inside.data() + inside.size() - format.size();
    const bool isNumber = std::from_chars(inside.data(), behind, index).ptr == behind && !inside.empty();
    if (!isNumber || index >= parts.size()) {
      result += text.front();
      text.remove_prefix(1);
      continue;
    }
    const auto show = [&](const auto& part) -> std::string {
      if constexpr (std::is_arithmetic_v<std::decay_t<decltype(part)>>) {
        return FormatNumber(part, format.empty() ? "" : format.substr(1));
      } else {
        return part;
      }
    };
    result += std::visit(show, parts[index]);
    text.remove_prefix(inside.size() + 2);
  }
  return result;
}

std::string FormatTime(DateTime time, std::string_view format) {
  const auto day = std::chrono::floor<std::chrono::days>(time);
  const std::chrono::hh_mm_ss clock{time - day};
  const std::chrono::year_month_day date{std::chrono::sys_days{std::chrono::year{1} / 1 / 1} +
                                         day.time_since_epoch()};
  const auto numberOf = [&](char letter) -> std::optional<int> {
    switch (letter) {
      case 'y':
        return int{date.year()};
      case 'M':
        return static_cast<int>(unsigned{date.month()});
      case 'd':
        return static_cast<int>(unsigned{date.day()});
      case 'h':
      case 'H':
        return static_cast<int>(clock.hours().count());
      case 'm':
        return static_cast<int>(clock.minutes().count());
      case 's':
        return static_cast<int>(clock.seconds().count());
      default:
        return {};
    }
  };
  std::string text;
  const FormatCharacters characters = ReadFormat(format);
  for (auto character = characters.begin(); character != characters.end();) {
    const auto end = std::find_if(character, characters.end(), [&](const FormatCharacter& it) {
      return it.IsQuoted || it.Value != character->Value;
    });
    const std::optional<int> number = character->IsQuoted ? std::nullopt : numberOf(character->Value);
    if (number) {
      text += fmt::format("{:0{}}", *number, end - character);
      character = end;
    } else {
      text += (character++)->Value;
    }
  }
  return text;
}

std::string IntToTimeString(int seconds, std::string_view format) {
  return FormatTime(DateTime{std::chrono::seconds{std::max(seconds, 0)}}, format);
}

}  // namespace kelpo
