#include <fmt/format.h>
#include <gmock/gmock.h>

#include <map>

#include "definitions/fixtures/PlayableSet.h"
#include "match/fixtures/TestMatch.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/fixtures/BotMatch.h"
#include "server/BotMaker.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// LONG_RUN=10 plays twenty matches between the three kinds of bots.
TEST(BotMaker, BetterPlayersMeetBetterBots) {
  BotMaker maker;
  std::map<int, std::vector<BotStats>> stats;  // by the level of the player for whom the bots were made
  for (int round = 0; round < Times(2); ++round) {
    constexpr int Levels[] = {1, 6, 1, 30};
    std::vector<BotPlayer> bots;
    for (const int level : Levels) {
      UserProfileEntry player = NewAccount(1);
      player.Level = level;
      UserProfileEntry bot = maker.Make({{player}});
      bot.InventorySlot = player.InventorySlot;  // or luck with the weapons would decide
      bots.push_back({bot, BotMaker::SkillAt(bot.Level)});
    }
    const auto all = PlayMatch(1 + round % 3, bots);
    for (std::size_t i = 0; i < all.size(); ++i) stats[Levels[i]].push_back(all[i]);
  }
  std::map<int, int> zombies;  // that one bot kills in a match
  for (const auto& [level, bots] : stats) {
    fmt::print("level {}: {}\n", level, Summary(bots));
    for (const BotStats& each : bots) zombies[level] += each.Zombies / int(bots.size());
  }
  EXPECT_LT(zombies[1], 0.6 * zombies[6]) << "newcomers can't win yet";
  EXPECT_LT(zombies[6], zombies[30]);
}

TEST(BotMaker, MakesOpponentsAsStrongAsThePlayer) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.UserNameParts->FirstNames = {"Brave"};
    it.UserNameParts->LastNames = {"Otter"};
  });
  const int best = int(BaseDataFacade::Instance().PlayerLevels.size()) - 1;
  UserProfileEntry player = NewAccount(1);
  player.Name = "Brave Otter";
  player.Level = best;
  player.Inventories[player.InventorySlot->WeaponStandard].Level = 4;
  BotMaker maker;
  for (int i = 0; i < 20; ++i) {
    const UserProfileEntry bot = maker.Make({{player}});
    EXPECT_EQ(bot.Name, "Brave Otter II");
    EXPECT_THAT(bot.Level, testing::AllOf(testing::Ge(best - 2), testing::Le(best)));
    EXPECT_EQ(bot.Inventories.ValueOr(bot.InventorySlot->WeaponStandard, {}).Level, 4);
  }
}

TEST(BotMaker, SuitsAnyNumberOfLevels) {
  TestMatch::Prepare();
  const auto pauseAt = [](int level) { return BotMaker::SkillAt(level).WeaponShotFrequency; };
  const int best = int(BaseDataFacade::Instance().PlayerLevels.size()) - 1;
  const float beginners = pauseAt(1), masters = pauseAt(best);
  for (const std::size_t levels : {0, 1, 3, 4, 100}) {
    const ChangedPlayableSet set([&](DefinitionsDto& it) { it.RanksDef.resize(levels); });
    if (levels < 4) {  // all players stay at level 1
      EXPECT_THAT(pauseAt(1), testing::AllOf(testing::Gt(2 * masters), testing::Lt(beginners / 2))) << levels;
    } else {
      EXPECT_FLOAT_EQ(pauseAt(1), beginners);
      EXPECT_FLOAT_EQ(pauseAt(int(levels) - 1), masters);
    }
  }
}

// As on a server with definitions of its own.
TEST(BotMaker, NeedsNeitherPerksNorVisibleSkinsWithUpgrades) {
  const UserProfileEntry player = NewAccount(1);
  for (const std::size_t perks : {0, 1}) {
    const ChangedPlayableSet set([&](DefinitionsDto& it) {
      it.PerkDefs.resize(perks);
      for (SkinDef& skin : it.SkinDefs) skin.IsHiddenInArsenal = true, skin.UpgradeDefId = 0;
    });
    TestMatch match;
    EXPECT_EQ(match.Join(BotMaker().Make({{player}})).Profile->Perks->Count(), perks);
  }
}

}  // namespace
}  // namespace kelpo
