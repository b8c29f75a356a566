#include <fmt/format.h>
#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/fixtures/TestMatch.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "scenarios/fixtures/BotMatch.h"
#include "server/BotMaker.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// LONG_RUN=10 plays twenty matches between the two kinds of bots.
TEST(BotMaker, BetterPlayersMeetBetterBots) {
  BotMaker maker;
  std::vector<BotStats> stats[2];  // of bots for a beginner, and for an expert
  for (int round = 0; round < Times(2); ++round) {
    std::vector<BotPlayer> bots;
    for (const int level : {1, 30, 1, 30}) {
      UserProfileEntry player = NewAccount(1);
      player.Level = level;
      const UserProfileEntry bot = maker.Make({{player}});
      bots.push_back({bot, BotMaker::SkillAt(bot.Level)});
    }
    const auto all = PlayMatch(1 + round % 3, bots);
    for (std::size_t i = 0; i < all.size(); ++i) stats[i % 2].push_back(all[i]);
  }
  int zombies[2] = {};
  for (int i = 0; i < 2; ++i) {
    fmt::print("{}: {}\n", i == 0 ? "beginners" : "masters", Summary(stats[i]));
    for (const BotStats& each : stats[i]) zombies[i] += each.Zombies;
  }
  EXPECT_LT(zombies[0], zombies[1]);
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
