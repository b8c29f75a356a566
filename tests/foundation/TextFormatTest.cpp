#include <gtest/gtest.h>

#include <cmath>

#include "foundation/TextFormat.h"

namespace kelpo {

TEST(TextFormat, FormatsNumbers) {
  const struct {
    float Number;
    const char* Format;
    const char* Text;
  } cases[] = {
      {2.5f, "", "2.5"},
      {0.35f, "0.0", "0.4"},
      {2.65f, "0.0#", "2.65"},
      {3, "0.0#", "3.0"},
      {0.5f, "#.#", ".5"},
      {9.96f, "0.#", "10"},
      {-0.04f, "0.0", "0.0"},
      {-1.5f, "0.0", "-1.5"},
      {7, "000", "007"},
      {1250, "0 ms", "1250 ms"},
      {14550, "0,.0## s", "14.55 s"},
      {7.5f, "0,.###", "0.008"},
      {5, "+0;-0;none", "+5"},
      {-5, "+0;-0;none", "-5"},
      {0, "+0;-0;none", "none"},
      {5, "'0' \"#\" 0 \\0", "0 # 5 0"},
      {0.07f, "0%", "7%"},
      {0.5f, "P", "50.00 %"},
      {0.534f, "P0", "53 %"},
      {1, "P0", "100 %"},
      {3, "D", "3"},
      {-3, "D3", "-003"},
      {2.25f, "F1", "2.3"},
      {1e10f, "0", "10000000000"},
      {1e-10f, "0.##", "0"},
      {3, "what", "what"},
      {INFINITY, "0", "inf"},
  };
  for (const auto& [number, format, text] : cases) EXPECT_EQ(FormatNumber(number, format), text) << format;
  EXPECT_EQ(FormatNumber(16777217, "D"), "16777217");
}

TEST(TextFormat, InsertsParts) {
  EXPECT_EQ(FormatText("{0:0.0} of {1} {0}{2}", {1.25f, 3, "!"}), "1.3 of 3 1.25!");
  EXPECT_EQ(FormatText("{0} {{TAG}}, {0} {{{{TAG}}}}", {1}), "1 {{TAG}}, 1 {{TAG}}");
  for (const char* broken :
       {"{", "{}", "{0", "{x}", "{1}", "{-1}", "{{TAG}} }", "}0}", "{99999999999999999999}"})
    EXPECT_EQ(FormatText(broken, {1}), broken);
}

TEST(TextFormat, FormatsTimes) {
  EXPECT_EQ(IntToTimeString(3725, "hh\\:mm"), "01:02");
  EXPECT_EQ(IntToTimeString(5400, "mm\\:ss"), "30:00");
  EXPECT_EQ(IntToTimeString(90'000, "hh:mm"), "01:00");
  EXPECT_EQ(FormatTime(ParseDateTime("2020-07-05T09:30:01Z"), "d.MM.yyyy 'at' H:mm"), "5.07.2020 at 9:30");
}

}  // namespace kelpo
