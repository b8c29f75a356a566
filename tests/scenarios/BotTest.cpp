#include <fmt/format.h>
#include <gmock/gmock.h>

#include <utility>

#include "definitions/EnemySettings.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Match.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/bots/BotEntity.h"
#include "scenarios/fixtures/BotMatch.h"
#include "scenarios/steps/WorldSteps.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

// LONG_RUN=10 plays ten matches in each arena. The test prints how they went.
TEST(Bots, AreNeverIdleAndUseTheirWeaponsAndPerks) {
  for (const int level : {1, 2, 3}) {
    std::vector<BotStats> all;
    for (int round = 0; round < Times(1); ++round) {
      const auto stats =
          PlayMatch(level, {{NewAccount(-1)}, {NewAccount(-2)}, {NewAccount(-3)}, {NewAccount(-4)}});
      all.insert(all.end(), stats.begin(), stats.end());
    }
    fmt::print("level {}: {}\n", level, Summary(all));
    for (const BotStats& each : all) {
      EXPECT_LT(each.LongestRest, 5);
      EXPECT_GT(each.Zombies, 0);
      EXPECT_LT(each.TurnsToAndFro, 10);
    }
    // One bot in 500 never gets to a collector before it dies.
    EXPECT_LE(std::ranges::count(all, 0, &BotStats::Kelpos), all.size() / 50);
    EXPECT_TRUE(std::ranges::any_of(all, &BotStats::UltimateShots));
    EXPECT_TRUE(std::ranges::any_of(all, &BotStats::Perks));
  }
}

TEST(Bots, BetterBotsWin) {
  const BotParameters weak{.WeaponScatterChance = 0.7f, .WeaponShotFrequency = 2};
  const BotParameters strong{.WeaponScatterChance = 0.1f, .WeaponShotFrequency = 0.3f, .ShootingTimeMax = 3};
  const int rounds = Times(3);
  int wins = 0;
  for (int round = 0; round < rounds; ++round) {
    const auto stats = PlayMatch(1 + round % 3, {{NewAccount(-1), strong}, {NewAccount(-2), weak}});
    wins += stats[0].Score > stats[1].Score;
  }
  EXPECT_GE(wins + 1, rounds * 9 / 10);  // one may be bad luck
}

TEST(Bots, CopeWithoutAWeapon) {
  TestMatch world;
  RegisterScenarioTypes();
  world.Add<Match>([](Match& it) { it.LocationId = 1; }).StartMatch();
  Player& player = world.Join(-1);
  BotEntity::TakeOver(player, {});
  player.Profile->Weapons->Clear();
  bool hasWalked = false;
  for (int tick = 0; tick < 100; ++tick) {
    world.Run(100ms);
    hasWalked = hasWalked || player.Profile->Input->WalkAxis != Vector2::Zero;
  }
  ASSERT_FALSE(world.Domain.All<Enemy>().empty());
  EXPECT_TRUE(hasWalked);
}

TEST(Bots, AimSteadilyAtEnemiesWithinRange) {
  TestMatch world;
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (EnemySettings& enemies : it.EnemySettingsDefs) enemies.MaxEnemies = 1;
  });
  RegisterScenarioTypes();
  world.Add<Match>([](Match& it) { it.LocationId = 1; }).StartMatch();
  Player& player = world.Join(-1);
  BotEntity::TakeOver(player, {});
  int aims = 0, jumps = 0;
  Vector2 aim;
  for (int tick = 0; tick < 300; ++tick) {
    float nearest = Mathf::Infinity;
    for (const Enemy* enemy : world.Domain.All<Enemy>()) {
      if (!enemy->IsDead) nearest = std::min(nearest, Vector2::Distance(enemy->Position, player.Position));
    }
    world.Run(100ms);
    if (player.IsDead || !player.Profile->Input->IsManualAiming) continue;
    ++aims;
    EXPECT_LT(nearest, player.CurrentWeapon()->Range() + 0.5f);
    const Vector2 before = std::exchange(aim, player.Profile->Input->DirectionAxis);
    jumps += Vector2::Angle(before, aim) > 25;
  }
  EXPECT_GT(aims, 20);
  EXPECT_LT(jumps, aims / 3);
}

// Nothing can surprise a bot that is alone with the zombies.
TEST(Bots, PredictTheirOwnMovement) {
  TestMatch world;
  RegisterScenarioTypes();
  world.Add<Match>([](Match& it) { it.LocationId = 1; }).StartMatch();
  Player& player = world.Join(-1);
  BotEntity::TakeOver(player, {});
  int corrections = 0;
  player.PredictionResolver->OnMismatch = [&](const auto&, const auto&) { ++corrections; };
  for (int tick = 0; tick < 600; ++tick) {
    ++world.CurrentFrameId;
    world.Tick();
  }
  EXPECT_EQ(corrections, 0);
}

TEST(Bots, AreNotTreatedAsHumans) {
  TestMatch world;
  RegisterScenarioTypes();
  world.Add<Match>([](Match& it) { it.LocationId = 1; });
  auto& step = world.Add<BotScenarioStep>();
  step.SetToSpawnBot({.Id = 11});
  step.Start();
  EXPECT_EQ((*step.SpawnedEnemies)[0]->OwnerId(), -11);
  const Player& bot = *world.Domain.All<Player>().at(0);
  EXPECT_FALSE(bot.IsDead);

  step.Reset();
  step.SetToKillBot(11);
  step.Start();
  EXPECT_TRUE(bot.IsDead);
}

}  // namespace
}  // namespace kelpo
