#include <gtest/gtest.h>

#include <stdexcept>

#include "foundation/Color.h"
#include "foundation/CommandLineUtil.h"
#include "foundation/DebugDrawer.h"
#include "foundation/DpsCalculator.h"
#include "foundation/IntegerInterval.h"
#include "foundation/NetStatistics.h"
#include "foundation/Polygon.h"
#include "foundation/Rect.h"

namespace kelpo {
namespace {

TEST(NetStatistics, SummarizesTheLastPackets) {
  NetStatistics statistics(3, "Incoming");
  EXPECT_EQ(statistics.ToString(), "Net stat. Empty");
  EXPECT_THROW(statistics.MinSize(), std::logic_error);

  statistics.Add(10);
  statistics.Add(21);
  EXPECT_EQ(statistics.AverageSize(), 15);
  statistics.Add(30);
  statistics.Add(40);
  statistics.Add(50);
  EXPECT_EQ(statistics.ToString(), "Net stat Incoming Avg: 40b; Min: 30b; Max: 50b");
  EXPECT_EQ(statistics.NumberOfSamples(), 3);
}

TEST(DpsCalculator, AveragesOverWholeSeconds) {
  const DpsCalculator::Time start{};
  DpsCalculator dps(5s, start);
  dps.RecordDamage(10, start + 2s);
  EXPECT_EQ(dps.CalculateDps(start + 2s), 10);  // recorded just now
  dps.RecordDamage(20, start + 2500ms);
  EXPECT_EQ(dps.CalculateDps(start + 3s), 10);  // not calculated again yet
  EXPECT_EQ(dps.CalculateDps(start + 3500ms), 15);
  EXPECT_EQ(dps.CalculateDps(start + 7250ms), 4);  // the first one is too old
  EXPECT_EQ(dps.CalculateDps(start + 9s), 0);
}

TEST(DebugDrawer, DrawsShapesAsPolygons) {
  struct Drawer : IDebugDrawer {
    std::vector<Polygon> Drawn;
    void DrawPoly(const Color&, const Polygon& polygon) override { Drawn.push_back(polygon); }
    void DrawPolyWithText(const Color&, const Polygon&, std::int64_t, const std::string&, Vector2) override {}
    void DrawPhysicsPolyWithText(const Color&, const Polygon&, std::int64_t, const std::string&,
                                 Vector2) override {}
  } drawer;
  DrawRect(drawer, Color::Red, Rect{1, 2, 3, 4});
  DrawRectCenterSize(drawer, Color::Red, {2.5f, 4}, {3, 4});
  DrawCircle(drawer, Color::Red, {0, 0}, 1);

  EXPECT_EQ(drawer.Drawn[0].Points, (std::vector<Vector2>{{1, 2}, {1, 6}, {4, 6}, {4, 2}}));
  EXPECT_EQ(drawer.Drawn[1], drawer.Drawn[0]);
  EXPECT_EQ(drawer.Drawn[2].Points.size(), 16u);
  EXPECT_EQ(drawer.Drawn[2].Points[0], Vector2(0, 1));
  EXPECT_EQ(drawer.Drawn[2].Points[4], Vector2(1, 0));
}

TEST(IntegerInterval, RoundsHalvesToEven) {
  EXPECT_EQ((IntegerInterval{3, 5} * 0.5), (IntegerInterval{2, 2}));
  EXPECT_EQ((IntegerInterval{3, 5} * 1.5), (IntegerInterval{4, 8}));
  EXPECT_EQ((IntegerInterval{10, 50} * 1.15), (IntegerInterval{12, 58}));
  EXPECT_THROW((IntegerInterval{0, 2'000'000'000} * 2), std::overflow_error);
}

TEST(CommandLineUtil, FindsTheArgumentAfterAName) {
  EXPECT_EQ(GetArg({"game", "deviceId", "X"}, "deviceId"), "X");
  EXPECT_EQ(GetArg({"game", "deviceId"}, "deviceId"), std::nullopt);
  EXPECT_EQ(GetArgFromCommandLine("deviceId"), std::nullopt);
}

}  // namespace
}  // namespace kelpo
