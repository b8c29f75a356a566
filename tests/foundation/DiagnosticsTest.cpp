#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/CommandLineUtil.h"
#include "foundation/DpsCalculator.h"
#include "foundation/NetStatistics.h"

namespace kelpo {
namespace {

TEST(NetStatistics, CoversTheLastPackets) {
  NetStatistics statistics(3, "Incoming");
  EXPECT_EQ(statistics.ToString(), "Net stat. Empty");
  EXPECT_THROW(statistics.MinSize(), std::logic_error);

  statistics.Add(10);
  statistics.Add(21);
  EXPECT_EQ(statistics.AverageSize(), 15);
  statistics.Add(30);
  statistics.Add(40);
  EXPECT_EQ(statistics.ToString(), "Net stat Incoming Avg: 30b; Min: 21b; Max: 40b");
  EXPECT_EQ(statistics.NumberOfSamples(), 3);
}

TEST(DpsCalculator, CountsTheWindowInWholeSeconds) {
  const DpsCalculator::Time start{};
  DpsCalculator dps(5s, start);
  dps.RecordDamage(10, start + 2s);
  EXPECT_EQ(dps.CalculateDps(start + 2s), 10);  // of this very moment
  dps.RecordDamage(20, start + 2500ms);
  EXPECT_EQ(dps.CalculateDps(start + 3s), 10);  // not yet again
  EXPECT_EQ(dps.CalculateDps(start + 3500ms), 15);
  EXPECT_EQ(dps.CalculateDps(start + 7250ms), 4);  // the first is out of the window
  EXPECT_EQ(dps.CalculateDps(start + 9s), 0);
}

TEST(CommandLineUtil, FindsWhatFollowsAName) {
  EXPECT_EQ(GetArg({"game", "deviceId", "X"}, "deviceId"), "X");
  EXPECT_EQ(GetArg({"game", "deviceId"}, "deviceId"), std::nullopt);
  EXPECT_EQ(GetArgFromCommandLine("deviceId"), std::nullopt);
}

}  // namespace
}  // namespace kelpo
