#include <gtest/gtest.h>

#include "engine/binding/Adapters.h"
#include "engine/widgets/Button.h"
#include "foundation/DateTime.h"

namespace kelpo {
namespace {

using std::string;

TEST(Adapters, ConvertValues) {
  const DateTime evening = ParseDateTime("2026-12-24T18:30:00Z");
  constexpr Color Red{1, 0, 0};
  const struct {
    const char* Adapter;
    Value In, Out;
  } cases[] = {
      {"", 5, 5},
      {"BoolInversion", true, false},
      {"BoolToColor #FF0000 #FFFFFF", true, Red},
      {"BoolToColorBlock #FF0000 #FF0000 #FF0000 #FF0000 #FFFFFF #FFFFFF #FFFFFF #FFFFFF", true,
       ButtonColors{Red, Red, Red, Red}},
      {"BoolToString on off", false, string("off")},
      {"ColorToColorBlock Normal", Red, ButtonColors{.Normal = Red}},
      {"DateTimeToOADate", ParseDateTime("1900-01-01T12:00:00Z"), 2.5f},
      {"FloatToDateTime", 2.5f, ParseDateTime("1900-01-01T12:00:00Z")},
      {"DateTimeToString H:mm", evening, string("18:30")},
      {"FloatToString 0.0", 1.25f, string("1.3")},
      {"FromFloatToStringWithFormat", 1.25f, string("1.25")},
      {"IntToString", 12, string("12")},
      {"StringCultureToDateTime de-DE", string("24.12.2026 18:30"), evening},
      {"StringCultureToDateTime en-US", string("12/24/2026 6:30 PM"), evening},
      {"StringCultureToDateTime sv-SE", string("2026-12-24 18:30:00"), evening},
      {"StringCultureToDateTime", string("1/2/2026"), ParseDateTime("2026-01-02T00:00:00Z")},
      {"StringEmptyToBool", string("a"), true},
      {"StringToFloat", string("1.5"), 1.5f},
      {"StringToInt", string(" -12 "), -12},
  };
  for (const auto& [adapter, in, out] : cases) EXPECT_EQ(MakeAdapter(adapter)(in), out) << adapter;

  for (const char* date : {"", "tomorrow", "24/12/2026", "12/24", "12/24/2026 25:00"})
    EXPECT_THROW(MakeAdapter("StringCultureToDateTime en-US")(string(date)), std::exception) << date;
  for (const char* number : {"", "a", "12 apples", "1.5.2"}) {
    EXPECT_THROW(MakeAdapter("StringToInt")(string(number)), std::exception) << number;
    EXPECT_THROW(MakeAdapter("StringToFloat")(string(number)), std::exception) << number;
  }
  EXPECT_THROW(MakeAdapter("StringToMoney"), std::runtime_error);
}

}  // namespace
}  // namespace kelpo
