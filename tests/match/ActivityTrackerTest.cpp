#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "entities/ListenerContext.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/perks/Wall.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

// Records the signals about points and deaths.
class Reporter final : public Entity, public IListener {
 public:
  std::vector<int> Points;
  std::vector<DeathReason> Deaths;

  void Rules(ListenerContext& context) override {
    context.For<ActivityTracker>()
        .On([](const ActivityTracker& tracker) { return tracker.ScoreChanged; })
        .OfRuleName("Rule_Reporter_1")
        .Called([this](const ActivityScoreInfo& info) { Points.push_back(info.Value); });
    context.For<ActivityTracker>()
        .On([](const ActivityTracker& tracker) { return tracker.PlayerDead; })
        .OfRuleName("Rule_Reporter_2")
        .Called([this](const DeathReason& death) { Deaths.push_back(death); });
  }
};

struct ActivityTrackerTest : testing::Test {
  ActivityTrackerTest() { Types().Add<Reporter>("Match.Reporter"); }

  TestMatch World;
  class Match& Match = World.Add<class Match>([](class Match& it) { it.LocationId = 1; });
  ActivityTracker& Tracker = *Match.ActivityTracker;
  Player& First = World.Join(1);
  Player& Second = World.Join(2);
};

TEST_F(ActivityTrackerTest, GivesPointsToPlayersAndBots) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.LevelDefs[0].ActivityRewards = ActivityRewards{2, 5, 25, {{"Fat", 12}, {"Skill-Black", 8}}};
    it.LevelDefs[0].BotActivityRewards = BotActivityRewards{{}, 1, {}, {{"Fat", 3}}};
  });
  Second.Profile->IsEmbeddedBot = true;
  auto& reporter = World.Add<Reporter>();
  const auto kill = [this](int type, int subType) {
    Enemy& enemy = Match.Arena->CreateEnemy({type, subType}, 1, {});
    return [this, &enemy](Player& player) { Tracker.ZombieKilled(&player, enemy); };
  };
  const struct {
    std::function<void(Player&)> action;
    int points;
    int pointsOfBot;
  } rows[] = {
      {[this](Player& player) { Tracker.KelposCollected(player, 3); }, 15, 3},
      {kill(1, 1), 2, 2},
      {kill(2, 3), 12, 3},  // a fat one
      {kill(2, 1), 8, 8},   // a black one
  };
  for (const auto& row : rows) {
    row.action(First);
    row.action(Second);
    EXPECT_THAT(std::exchange(reporter.Points, {}), testing::ElementsAre(row.points, row.pointsOfBot));
  }
  const PlayerScores& scores = *First.Profile->Results;
  EXPECT_EQ(scores.ScoreKelpos, 15);
  EXPECT_EQ(scores.ScoreZombieKills, 22);
  EXPECT_EQ(scores.Score, 37);
  EXPECT_EQ(scores.TransferredKelpos, 3);
  EXPECT_EQ(scores.ZombiesKilled, 3);
}

TEST_F(ActivityTrackerTest, CreditsADeathToFreezeAndWalls) {
  auto& reporter = World.Add<Reporter>();
  Enemy& enemy = Match.Arena->CreateEnemy({1, 1}, 1, {5, 0});
  const auto freezeBy = [this](Player& player) {
    Second.StatusEffectHolder->ApplyStatusEffect(player, StatusEffectType::Freeze, 9999);
  };
  const auto surroundBy = [this](Player& player) {
    World.Add<Wall>([&](Wall& it) {
      it.Radius = 2;
      it.CreatorProfile = player.Profile;
    });
  };
  const struct {
    const char* name;
    std::function<void()> before;
    bool isReported;
    bool isCredited;
  } rows[] = {
      {"a zombie alone", [] {}, true, false},
      {"frozen by another player", [&] { freezeBy(First); }, true, true},
      {"frozen by their own perk", [&] { freezeBy(Second); }, false, false},
      {"in their own wall", [&] { surroundBy(Second); }, true, false},
      {"in another player's wall", [&] { surroundBy(First); }, true, true},
  };
  for (const auto& row : rows) {
    SCOPED_TRACE(row.name);
    Second.SpawnAt({0, 0});
    Second.StatusEffectHolder->ClearAllEffects();  // the shield
    World.Tick();
    row.before();
    const int assists = First.Profile->Results->KillAssists;
    Second.Hurt(1000, enemy);
    EXPECT_TRUE(Second.IsDead);
    EXPECT_EQ(First.Profile->Results->KillAssists - assists, row.isCredited ? 1 : 0);
    const std::vector<DeathReason> deaths = std::exchange(reporter.Deaths, {});
    ASSERT_EQ(deaths.size(), row.isReported ? 1u : 0u);
    if (!row.isReported) continue;
    EXPECT_EQ(deaths[0].Victim, Second.Profile());
    EXPECT_EQ(deaths[0].Killer, row.isCredited ? First.Profile() : nullptr);
  }
  const PlayerScores& scores = *First.Profile->Results;
  EXPECT_GT(scores.Score, 0);
  EXPECT_EQ(scores.ScoreKillAssists, scores.Score);
}

}  // namespace
}  // namespace kelpo
