#include <gtest/gtest.h>

#include "ui/Localizer.h"

namespace kelpo {

TEST(Localizer, FallsBackToEnglish) {
  const Localizer::Languages languages{{"English", {{"YES", "Yes"}, {"NO", "No"}}},
                                       {"German", {{"YES", "Ja"}}}};
  const Localizer german(languages, "German"), latin(languages, "Latin");
  EXPECT_EQ(german.Localize("YES") + german.Localize("NO"), "JaNo");
  EXPECT_EQ(latin.Localize("YES"), "Yes");
  EXPECT_EQ(german.Localize("{{YES}}, {{{NO}}, {{MAYBE}} {{Y S}} {{YES"), "Ja, {No, {{MAYBE}} {{Y S}} {{YES");
  EXPECT_EQ(Localizer({}, "German").Localize("YES"), "YES");
  const std::string endless = "{{" + std::string(1'000'000, 'A');  // from another server's definitions
  EXPECT_EQ(german.Localize(endless), endless);
}

}  // namespace kelpo
