#include <fmt/format.h>
#include <gtest/gtest.h>

#include <map>

#include "definitions/BackPackDef.h"
#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "definitions/DropDef.h"
#include "definitions/LevelDef.h"
#include "definitions/PlayerDef.h"
#include "entities/ListenerContext.h"
#include "foundation/Rnd.h"
#include "match/PhysicsWorld.h"
#include "match/SharedBodyAspect.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/level/Pickup.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Trap.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "physics/QuibBody.h"

namespace kelpo {
namespace {

// Counts the shots of every participant.
class ShotCounter final : public Entity, public IListener {
 public:
  std::map<int, int> Shots;

  void Rules(ListenerContext& context) override {
    context.For<Player>()
        .On([](const Player& player) { return player.WeaponUsed; })
        .OfRuleName("Rule_ShotCounter_1")
        .Called([this](const std::tuple<bool, int>& use) { ++Shots[std::get<1>(use)]; });
  }
};

// Two players on an empty field, where no enemies appear by themselves.
struct PlayerTest : testing::Test {
  PlayerTest() {
    Types().Add<ShotCounter>("Match.ShotCounter");
    Level.Arena->DestroyAll<Obstacle>();
    First.SpawnAt({0, 0});
    Second.SpawnAt({5, 0});
    World.Tick();
  }

  Pickup& Drop(std::string_view name) {
    return World.Add<Pickup>([&](Pickup& it) {
      it.DropDefId = BaseDataFacade::Instance().DropDefs.First(name).Id;
      it.Position = {9, 9};
    });
  }

  TestMatch World;
  Match& Level = World.Add<Match>([](Match& it) { it.LocationId = 7; });
  Player& First = World.Join(1);
  Player& Second = World.Join(2);
  Enemy& Zombie = Level.Arena->CreateEnemy({1, 1}, 1, {12, 0});
};

TEST_F(PlayerTest, PicksUpOnlyUsefulItems) {
  BaseWeapon& weapon = *First.GetUltimateWeapon();
  EXPECT_FALSE(First.PickUp(Drop("Health")));
  First.Health = First.MaxHealth() - 1;
  EXPECT_TRUE(First.PickUp(Drop("Health")));
  EXPECT_EQ(First.Health, First.MaxHealth());

  EXPECT_TRUE(First.PickUp(Drop("Ammo")));
  EXPECT_GT(weapon.Ammo, 0);
  weapon.Refill(weapon.MaxAmmo());
  EXPECT_FALSE(First.PickUp(Drop("Ammo")));

  First.Kelpos = First.Profile->KelpoCapacity() - 1;
  Pickup& last = Drop("Kelpos1");
  EXPECT_TRUE(First.PickUp(last));
  EXPECT_EQ(last.PickedBy, First.Profile);
  EXPECT_FALSE(Second.PickUp(last));  // it is taken
  EXPECT_FALSE(First.PickUp(Drop("Kelpos1")));

  UserProfileEntry account = NewAccount(3);
  account.InventorySlot->WeaponUltimate = 0;
  Player& third = World.Join(account);
  third.SpawnAt({0, 5});
  EXPECT_FALSE(third.PickUp(Drop("Ammo")));
}

TEST_F(PlayerTest, DeliversToTheNearestCollectorUntilHurt) {
  const auto place = [&](Vector2 position) -> Collector& {
    return World.Add<Collector>([&](Collector& it) {
      it.CollectorInfoId = 1;
      it.Position = position;
    });
  };
  Collector& far = place({1.3f, 0});
  place({-1.31f, 0});  // out of reach
  First.Kelpos = 3;
  World.Run(400ms);
  EXPECT_TRUE(far.IsCollecting);

  Collector& near = place({0, 1});
  World.Run(1500ms);
  EXPECT_TRUE(near.IsCollecting);
  EXPECT_FALSE(far.IsCollecting);
  const int left = First.Kelpos;
  EXPECT_LT(left, 3);

  First.Hurt(1, Zombie);
  EXPECT_FALSE(near.IsCollecting);
  EXPECT_EQ(First.Kelpos, left);
  World.Run(5s);
  EXPECT_EQ(First.Kelpos, 0);  // the transfer has started again
  EXPECT_FALSE(First.IsTransferringKelpos);
}

// The time for a pack of kelpos is seldom a multiple of the ticks.
TEST(Backpacks, UnloadAsFastAsTheirSpeedSays) {
  TestMatch::Prepare();
  const int shell = BaseDataFacade::Instance().BackPackDefs.First("TurtleShell").Id;
  UserProfileEntry account = NewAccount(1);
  account.InventorySlot->Backpack = shell;
  for (const int level : {0, 2, 5, 9}) {
    account.Inventories[shell].Level = std::uint8_t(level);
    TestMatch world;
    world.Add<Match>([](Match& it) { it.LocationId = 1; });
    const CollectorInfo& van =
        world.Add<Collector>([](Collector& it) { it.CollectorInfoId = 1; }).CollectorInfo();
    Player& player = world.Join(account);
    player.SpawnAt({0, 0});
    player.Kelpos = 6 * van.TransferPackSize;
    while (!player.IsTransferringKelpos) world.Tick();
    int ms = 0;
    for (; player.Kelpos > 0; ms += 100) world.Tick();
    EXPECT_NEAR(ms, 6 * player.Profile->KelpoSpeed() * float(van.TransferPackLoadTimeMs), 100) << level;
  }
}

TEST_F(PlayerTest, DropsKelposOnDeathAndRespawnsShielded) {
  Level.State = MatchState::InProgress;
  First.Kelpos = 7;
  First.Hurt(10, Zombie);
  EXPECT_EQ(First.Health, First.MaxHealth() - 10 * First.Profile->Armor());
  for (int i = 0; i < 2; ++i) First.Hurt(10000, Zombie);
  EXPECT_TRUE(First.IsDead);
  EXPECT_EQ(std::ranges::count_if(World.Domain.All<Pickup>(), [](const Pickup* it) { return !it->IsDead; }),
            7);

  World.Run(std::chrono::milliseconds(BaseDataFacade::Instance().PlayerDef->PlayerSpawnDelayMs - 100));
  EXPECT_TRUE(First.IsDead);
  World.Run(300ms);
  EXPECT_FALSE(First.IsDead);
  EXPECT_EQ(First.Health, First.MaxHealth());
  EXPECT_EQ(First.Kelpos, 0);
  First.Hurt(10000, Zombie);
  EXPECT_EQ(First.Health, First.MaxHealth());
  World.Run(6s);
  First.Hurt(10000, Zombie);
  EXPECT_TRUE(First.IsDead);

  Second.Profile->State = ProfileState::NotInGame;
  EXPECT_TRUE(Second.IsDead);
}

TEST_F(PlayerTest, DropsKelposOnlyOnceWithoutConnection) {
  First.Kelpos = 7;
  First.Kill(nullptr);
  First.SpawnAt({0, 0});
  First.Kill(nullptr);  // no input has arrived since the last death
  EXPECT_EQ(std::ranges::count_if(World.Domain.All<Pickup>(), [](const Pickup* it) { return !it->IsDead; }),
            7);
}

TEST_F(PlayerTest, TakesThingsBeforeTheFirstInputAndKeepsThem) {
  Player& third = World.Join(3);
  third.SpawnAt({0, 5});
  Level.Arena->CreateKelposAt({0, 5}, 2);
  Level.Arena->PhysicsWorld->Step();
  EXPECT_EQ(third.Kelpos, 2);
  World.Tick();  // with the first input
  EXPECT_EQ(third.Kelpos, 2);
}

TEST_F(PlayerTest, CastsOnePerkAtATime) {
  const auto cast = [&](int perk) { First.Profile->Input->ApplyPerk.Call({std::uint8_t(perk), {1, 0}}); };
  const auto isReloading = [&](int perk) { return (*First.Profile->Perks)[perk]->IsReloading(); };
  cast(2);  // the player has only 0 and 1
  cast(255);
  First.StatusEffectHolder->ApplyStatusEffect(Second, StatusEffectType::Stun, 200);
  cast(1);
  EXPECT_FALSE(isReloading(1));
  World.Run(300ms);
  cast(1);
  cast(0);
  EXPECT_TRUE(isReloading(1));
  EXPECT_FALSE(isReloading(0));
  EXPECT_TRUE(World.Domain.All<Trap>().empty());
  World.Run(1s);
  EXPECT_EQ(World.Domain.All<Trap>().size(), 1u);  // laid by perk 1, which freezes
  cast(0);
  EXPECT_TRUE(isReloading(0));
}

TEST_F(PlayerTest, CastsPerksThatArriveTogetherAfterAnInterruption) {
  for (const std::uint8_t perk : {1, 0}) {
    First.Profile->Input->FrameIdx = First.Profile->Input->FrameIdx + 10;
    First.Profile->Input->ApplyPerk.Call({perk, {1, 0}});
    EXPECT_TRUE((*First.Profile->Perks)[perk]->IsReloading());
  }
  EXPECT_EQ(World.Domain.All<Trap>().size(), 1u);  // laid by perk 1, which freezes
}

TEST_F(PlayerTest, AttractsMoreEnemiesWithMorePoints) {
  const int least = First.MaxPassiveEnemies();
  First.Profile->Results->Score = 30;
  EXPECT_EQ(First.MaxPassiveEnemies(), least);  // nobody else has points
  Second.Profile->Results->Score = 10;
  const float modifier = BaseDataFacade::Instance().CommonSettings->Aggr->MaxPassiveEnemiesModifier;
  EXPECT_EQ(First.MaxPassiveEnemies(), least + int(modifier * 3));
}

TEST_F(PlayerTest, ReportsItsStateToTheDebugTools) {
  const std::string& text = First.SharedBodyAspect->Body->UserDebugInfo;
  First.Profile->Input->IsGdInfoEnabled = true;
  World.Tick();
  EXPECT_EQ(text, fmt::format("HP: {0}/{0}\nSpeed: 0\n", First.MaxHealth()));

  First.Hurt(20 / First.Profile->Armor(), Zombie);
  World.Tick();
  EXPECT_EQ(text, fmt::format("HP: {}/{}\nSpeed: 0\nDPS received: 20\n", First.Health(), First.MaxHealth()));
}

// Levels needn't have a fence. Some of the starts lead to less than a hundredth from the edge.
TEST_F(PlayerTest, CannotLeaveTheArena) {
  First.Profile->Input->WalkAxisToSend = {0.3f, 1};
  const float edge = Level.Arena->Rect->YMax();
  for (int start = 100; start < 130; ++start) {
    First.SpawnAt({0, edge - 0.01f * float(start)});
    World.Run(1s);
    EXPECT_LE(First.ServerPosition().y, edge) << start;
  }
}

// Whatever a client sends, its player can't do more than an honest one who shoots all the time.
TEST_F(PlayerTest, CheatingClientsGainNothing) {
  Rnd rnd(1);
  Input& honest = *First.Profile->Input;
  Input& cheat = *Second.Profile->Input;
  honest.WalkAxisToSend = {1, 0};
  honest.IsAutoAimHeld = true;
  honest.ShootWasMade = true;
  for (Player* player : {&First, &Second}) player->CurrentWeapon()->InitClip();
  auto& shotCounter = World.Add<ShotCounter>();
  const auto any = [&] { return Vector2{rnd.InsideInterval(-2e7f, 2e7f), rnd.InsideInterval(-2e7f, 2e7f)}; };
  int casts = 0;
  for (int tick = 0; tick < 300; ++tick) {
    cheat.WalkAxisToSend = any();
    cheat.DirectionAxis = any();
    cheat.CurrentWeapon = rnd.InsideInterval(0, 9) > 0 ? 0 : rnd.NextRaw();
    cheat.FrameIdx = rnd.NextRaw();
    cheat.CurrentActivePerk = std::int8_t(rnd.NextRaw());
    cheat.IsAutoAimHeld = cheat.IsManualAiming = cheat.TappedInLastFrame = cheat.ShootWasMade = true;
    const Vector2 lastTarget = Second.CurrentPerkTarget;
    cheat.ApplyPerk.Call({std::uint8_t(rnd.NextBelow(3)), any()});
    if (Second.CurrentPerkTarget != lastTarget) {
      ++casts;
      EXPECT_LT(Vector2::Distance(Second.CurrentPerkTarget, Second.ServerPosition()), 4.01f);
    }
    const Vector2 before = Second.ServerPosition();
    World.Tick();
    EXPECT_LT(Vector2::Distance(Second.ServerPosition(), before), Second.Profile->MoveSpeed() * 0.1f + 0.01f);
    EXPECT_LT(Second.ServerState->InputDirectionAxisIfUsingWeapon->Magnitude(), 1.001f);
  }
  EXPECT_GT(casts, 1);
  EXPECT_GT(shotCounter.Shots[2], 10);
  EXPECT_LT(shotCounter.Shots[1], 60);  // the clip doesn't refill faster
  EXPECT_LE(shotCounter.Shots[2], shotCounter.Shots[1]);
}

}  // namespace
}  // namespace kelpo
