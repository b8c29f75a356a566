#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/SharedBodyAspect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/level/Pickup.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "physics/QuibBody.h"

namespace kelpo {
namespace {

constexpr EnemyDescriptor Walker{1, 1};
constexpr EnemyDescriptor Black{2, 1};
constexpr EnemyDescriptor Fat{2, 3};

// A level with one thin hedge in the middle, where no enemies appear by themselves.
struct EnemyTest : testing::Test {
  Player& Put(int id, Vector2 position) {
    Player& player = World.Join(id);
    player.SpawnAt(position);
    World.Tick();
    return player;
  }
  static void Move(Player& player, Vector2 position) { player.SharedBodyAspect->Body->SetPosition(position); }
  Enemy& Release(const EnemyDescriptor& kind, Vector2 position) {
    return Match.Arena->CreateEnemy(kind, 1, position);
  }

  TestMatch World;
  ChangedPlayableSet Level{[](DefinitionsDto& set) {
    const int hedge = 13;  // 4 units high
    set.LevelDefs[0].Objects = {{ObjectType::Obstacle, Empty, hedge, {0, 0}, 0, {0.2f, 1}}};
    for (ChestDef& loot : set.ChestDefs)
      loot.Items[0].AmountInterval = IntegerInterval{1, 1};  // always one thing
  }};
  class Match& Match = World.Add<class Match>([](class Match& it) { it.LocationId = 1; });
};

TEST_F(EnemyTest, WalksAroundObstaclesAndHurtsOnlyPlayersInRange) {
  Player& player = Put(1, {0.5f, 0});
  Enemy& enemy = Release(Walker, {-0.5f, 0});
  bool wentAround = false;
  TimeSpan time{};
  for (; player.Health == player.MaxHealth() && time < 20s; time += 100ms) {
    World.Tick();
    wentAround |= Mathf::Abs(enemy.Position().y) > 2.2f;
  }
  EXPECT_TRUE(wentAround);
  EXPECT_THAT(time, testing::AllOf(testing::Gt(4s), testing::Lt(9s)));
  EXPECT_EQ(player.Health, player.MaxHealth() - enemy.DamagePerHit());
}

TEST(EnemyInTheGarden, IsNotStuckAtCorners) {
  TestMatch world;
  const Match& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& player = world.Join(1);
  player.SpawnAt({-7.5f, 2});
  world.Tick();
  match.Arena->CreateEnemy(Fat, 1, {-3, 2.8f});  // there is a hedge between them
  world.Run(15s);
  EXPECT_LT(player.Health, player.MaxHealth());
}

// The player runs around the corner of a hedge when the enemy has almost reached it. In one of these places,
// each way around the hedge then looks better from the first steps of the other one.
TEST(EnemyInTheGarden, DoesNotSwayBetweenTwoWays) {
  for (const float place : {-1.2f, -1.3f, -1.4f, -1.5f, -1.6f, -1.7f}) {
    TestMatch world;
    const Match& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
    Player& player = world.Join(1);
    player.SpawnAt({-4, 3});
    world.Tick();
    const Enemy& enemy = match.Arena->CreateEnemy(Walker, 1, {0, 2.2f});
    for (int tick = 0; tick < 50 && enemy.Position().x > place; ++tick) world.Tick();
    player.SharedBodyAspect->Body->SetPosition({-4, 1.5f});
    world.Run(8s);
    EXPECT_LT(player.Health, player.MaxHealth()) << place;
  }
}

// Each step of the player makes the other way around the hedge the shorter one.
TEST(EnemyInTheGarden, ReachesPlayersWhoStepToAndFro) {
  constexpr std::pair<Vector2, Vector2> Places[] = {
      {{-3.9f, 2}, {-0.7f, 2.3f}}, {{-6.9f, 1.5f}, {-4.1f, 3}}, {{-1.9f, 3.5f}, {1.1f, 4.3f}}};
  for (const auto& [place, start] : Places) {
    TestMatch world;
    const Match& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
    Player& player = world.Join(1);
    player.SpawnAt(place);
    world.Tick();
    match.Arena->CreateEnemy(Walker, 1, start);
    for (int i = 0; i < 60; ++i) {
      player.SharedBodyAspect->Body->SetPosition(place + Vector2{0, i % 2 == 0 ? 0.3f : -0.3f});
      world.Run(300ms);
    }
    EXPECT_LT(player.Health, player.MaxHealth()) << place.ToString();
  }
}

TEST_F(EnemyTest, FollowsPlayersWhoRunToAndFro) {
  Player& player = Put(1, {8, 0});
  const Enemy& enemy = Release(Walker, {5, 0});
  World.Run(1s);  // it has appeared
  for (int i = 0; i < 20; ++i) {
    const float way = i % 2 == 0 ? 2.0f : -2.0f;
    Move(player, enemy.Position() + Vector2{way, 0});
    World.Run(300ms);
    ASSERT_GT(enemy.Velocity->x * way, 0) << i;
  }
}

TEST_F(EnemyTest, DropsALimitedNumberOfItems) {
  ChestDef loot = *BaseDataFacade::Instance().ChestDefs.begin();
  for (ChestItem& item : loot.Items) item.AmountInterval = IntegerInterval{1'000'000'000, 1'000'000'000};
  Match.Arena->OpenChestAt(loot, {5, 0});
  EXPECT_LT(World.Domain.All<Pickup>().size(), 1000u);
}

TEST_F(EnemyTest, DropsLootWhenItDiesAndIsReused) {
  Player& player = Put(1, {5, 0});
  const PlayerScores& scores = *player.Profile->Results;
  Enemy& enemy = Release(Walker, {-5, 0});
  World.Run(1s);
  enemy.HitBy(player.Profile, 1, false);
  EXPECT_EQ(enemy.Health, enemy.MaxHealth() - 1);
  EXPECT_EQ(scores.ZombiesKilled, 0);

  const Vector2 place = enemy.Position;
  enemy.HitBy(player.Profile, 1000, false);
  enemy.HitBy(player.Profile, 1000, false);
  EXPECT_EQ(enemy.Health, 0);
  EXPECT_EQ(scores.ZombiesKilled, 1);
  EXPECT_EQ(scores.Score, Match.LevelDef().ActivityRewards->KillRegularZombie);
  EXPECT_FALSE(enemy.IsDead);
  World.Run(700ms);
  EXPECT_TRUE(enemy.IsDead);
  const auto isLoot = [&](const Pickup* it) {
    return !it->IsDead && Vector2::Distance(it->Position, place) < 1;
  };
  EXPECT_GE(std::ranges::count_if(World.Domain.All<Pickup>(), isLoot), 1);

  const int lives = enemy.Incarnation;
  std::vector<Enemy*> next;
  do {
    next.push_back(&Release(Walker, {-5, 0}));
  } while (next.back() != &enemy && next.size() < 100);
  EXPECT_EQ(next.back(), &enemy);
  EXPECT_EQ(enemy.Health, enemy.MaxHealth());
  EXPECT_EQ(enemy.KilledBy, nullptr);
  EXPECT_EQ(enemy.Incarnation, lives);
}

TEST_F(EnemyTest, IsResetWhenItDies) {
  for (int i = 0; i < Match.EnemySettings().MaxEnemies; ++i) Release(Walker, {-10, -3});  // empties the pool
  Player& player = Put(1, {5, 3});
  Enemy& enemy = Release(Walker, {9, 3});
  World.Run(2s);
  EXPECT_LT(enemy.Velocity().x, 0);
  enemy.StatusEffectHolder->ApplyStatusEffect(player, StatusEffectType::FlamethrowerBurning, 9999);
  enemy.HitBy(player.Profile, 1000, false);
  World.Run(1s);

  ASSERT_EQ(&Release(Walker, {1, 3}), &enemy);
  EXPECT_TRUE(enemy.StatusEffectHolder->StatusEffects->IsEmpty());
  for (int i = 0; i < 20; ++i) {
    World.Tick();
    EXPECT_GE(enemy.Velocity().x, 0) << i;
  }
}

TEST_F(EnemyTest, ThrownEnemiesDieWhereTheyComeToRest) {
  Player& player = Put(1, {-3, 2});
  for (const float force : {0.0f, 0.1f, 6.0f}) {
    Enemy& enemy = Release(Walker, {-5, 0});
    World.Run(1s);
    const Vector2 place = enemy.Position;
    enemy.HitBy(player.Profile, 1000, true);
    enemy.ThrowingForce = {-force, 0};
    enemy.ThrowingDecelerationVelocity = 0.7f;
    World.Tick();
    EXPECT_EQ(enemy.State, force > 1 ? EnemyState::Throwing : EnemyState::Dying) << force;
    EXPECT_EQ(enemy.TargetPlayer, nullptr);
    World.Run(2500ms);
    EXPECT_TRUE(enemy.IsDead) << force;
    const auto isLoot = [&](const Pickup* it) { return !it->IsDead && it->Position().x < place.x - 1; };
    EXPECT_EQ(std::ranges::any_of(World.Domain.All<Pickup>(), isLoot), force > 1) << force;
  }
}

TEST_F(EnemyTest, LimitsHowManyChaseOnePlayer) {
  Player& player = Put(1, {3, 0});
  const int mostPassive = player.MaxPassiveEnemies();
  const int mostAggressive = player.MaxAggressiveEnemies();
  std::vector<Enemy*> enemies;
  for (int i = 0; i < mostPassive + mostAggressive + 3; ++i) enemies.push_back(&Release(Walker, {5, 0}));
  World.Run(1s);
  const auto countHunters = [&] {
    return std::ranges::count_if(enemies, [&](const Enemy* it) { return it->TargetPlayer == &player; });
  };
  EXPECT_EQ(player.PassiveEnemies->Count(), mostPassive);
  EXPECT_EQ(player.AggressiveEnemies->Count(), mostAggressive);
  EXPECT_EQ(countHunters(), mostPassive + mostAggressive);

  player.Kill(nullptr);
  World.Run(1s);
  EXPECT_EQ(countHunters(), 0);
  EXPECT_TRUE(player.PassiveEnemies->IsEmpty() && player.AggressiveEnemies->IsEmpty());
}

TEST_F(EnemyTest, LosesDistantTargetsAndSleepsUntilAPlayerIsNear) {
  Player& player = Put(1, {-10, 0});
  Enemy& enemy = Release(Walker, {-7, 0});
  World.Run(1s);
  EXPECT_EQ(enemy.TargetPlayer, &player);
  Move(player, {12, 0});
  World.Run(2s);
  EXPECT_EQ(enemy.TargetPlayer, &player);
  World.Run(2500ms);
  EXPECT_FALSE(enemy.Enabled);
  EXPECT_EQ(enemy.Velocity, Vector2::Zero);
  enemy.HitBy(player.Profile, 1000, false);
  EXPECT_GT(enemy.Health, 0);

  Move(player, enemy.Position() + Vector2{2, 0});
  World.Run(500ms);
  EXPECT_TRUE(enemy.Enabled);
  EXPECT_EQ(enemy.TargetPlayer, &player);
}

TEST_F(EnemyTest, FatEnemiesHurtAllNearbyPlayersAndCreditTheirAttacker) {
  Player& near = Put(1, {5, 0.5f});
  Player& alsoNear = Put(2, {5, -0.5f});
  Player& far = Put(3, {-10, 0});
  Enemy& enemy = Release(Fat, {5, 0});
  World.Run(1s);  // it has appeared, and not hit yet
  EXPECT_EQ(near.Health, near.MaxHealth());
  World.Run(800ms);
  EXPECT_EQ(near.Health, near.MaxHealth() - enemy.DamagePerHit());
  EXPECT_EQ(alsoNear.Health, near.Health);
  EXPECT_EQ(far.Health, far.MaxHealth());

  near.Health = 1;
  enemy.HitBy(far.Profile, 1, false);
  World.Run(700ms);
  EXPECT_TRUE(near.IsDead);
  EXPECT_EQ(far.Profile->Results->KillAssists, 1);
  EXPECT_EQ(far.Profile->Results->Score, Match.LevelDef().ActivityRewards->KillAssistance);
}

TEST_F(EnemyTest, BlackEnemiesExplodeAndCreditTheirKiller) {
  Player& killer = Put(1, {-10, 0});
  Player& near = Put(2, {5, 0});
  Player& far = Put(3, {5, 3});
  near.Health = 20;
  Enemy& enemy = Release(Black, {5, 1});
  enemy.HitBy(killer.Profile, 1000, false);
  World.Run(800ms);
  EXPECT_FALSE(near.IsDead);
  World.Run(300ms);
  EXPECT_TRUE(near.IsDead);
  EXPECT_EQ(killer.Profile->Results->KillAssists, 1);
  EXPECT_EQ(far.Health, far.MaxHealth());

  Move(far, {5, 1});
  World.Run(1s);
  EXPECT_LT(far.Health, far.MaxHealth());
}

}  // namespace
}  // namespace kelpo
