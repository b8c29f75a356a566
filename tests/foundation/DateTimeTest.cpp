#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/DateTime.h"

namespace kelpo {
namespace {

TEST(TimeSpan, IsReadAsItWasWritten) {
  for (const TimeSpan span : {TimeSpan{}, TimeSpan{25h + 1ms}, TimeSpan{-1500ms}, TimeSpan::max()})
    EXPECT_EQ(ParseTimeSpan(ToText(span)), span);
  EXPECT_EQ(ToText(TimeSpan{-1500ms}), "-00:00:01.5000000");
}

TEST(TimeSpan, InvalidTextsAreRejected) {
  for (const char* text : {"", "5", "1:00", "1.00:00:00x", "--1.00:00:00", "05:-1:00", "99999999.00:00:00",
                           "10675199.02:48:05.4775808"})
    EXPECT_THROW(ParseTimeSpan(text), std::invalid_argument) << text;
}

TEST(DateTime, InvalidTextsAreRejected) {
  EXPECT_EQ(ToText(ParseDateTime("2020-07-20T05:00:00.25")), "2020-07-20T05:00:00.2500000Z");
  for (const char* text : {"", "2020-07-20", "2020-02-30T05:00:00Z", "2020-07-20T24:00:00Z",
                           "2020-07-20T-5:00:00Z", "2020-07-20T05:00:00+01:00"})
    EXPECT_THROW(ParseDateTime(text), std::invalid_argument) << text;
}

}  // namespace
}  // namespace kelpo
