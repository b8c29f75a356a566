#include <fmt/format.h>
#include <gmock/gmock.h>

#include "match/fixtures/TestMatch.h"
#include "scenarios/fixtures/BotMatch.h"
#include "server/BotMaker.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// LONG_RUN=10 tells of twenty matches what the two meet.
TEST(BotMaker, BetterPlayersMeetBetterOnes) {
  BotMaker maker;
  std::vector<int> points;
  for (const int level : {1, 30}) {
    UserProfileEntry player = NewAccount(1);
    player.Level = level;
    std::vector<BotDeeds> all;
    for (int round = 0; round < Times(2); ++round) {
      std::vector<BotPlayer> bots;
      for (int i = 0; i < 4; ++i) {
        const UserProfileEntry bot = maker.Make({{player}});
        bots.push_back({bot, BotMaker::SkillAt(bot.Level)});
      }
      const auto deeds = PlayMatch(1 + round % 3, bots);
      all.insert(all.end(), deeds.begin(), deeds.end());
    }
    fmt::print("level {}: {}\n", level, Summary(all));
    int& sum = points.emplace_back();
    for (const BotDeeds& each : all) sum += each.Score;
  }
  EXPECT_LT(points.front(), points.back());
}

}  // namespace
}  // namespace kelpo
