#include <gtest/gtest.h>

#include <algorithm>

#include "definitions/BaseDataFacade.h"
#include "definitions/TrapDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "foundation/Vector2Extention.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/perks/Magnet.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

// Two players on an empty field. One has all perks and casts them at the other.
struct PerksTest : testing::Test {
  PerksTest() {
    Arena.DestroyAll<Obstacle>();
    Caster.SpawnAt({0, 0});
    Victim.SpawnAt({2, 0});
    World.Tick();
  }

  static UserProfileEntry AccountWithAllPerks() {
    UserProfileEntry account = NewAccount(1);
    account.InventorySlot->Perks = List<int>();
    for (const PerkDef& perk : BaseDataFacade::Instance().PerkDefs)
      account.InventorySlot->Perks.push_back(perk.Id);
    return account;
  }
  PerkBase& Cast(std::string_view name) {
    int index = 0;
    while ((*Caster.Profile->Perks)[index]->PerkDef().Name != name) ++index;
    Caster.Profile->Input->ApplyPerk.Call({std::uint8_t(index), Victim.ServerPosition()});
    return *(*Caster.Profile->Perks)[index];
  }
  // Returns how far the player gets when walking to the right, and puts the player back.
  float Walk(Player& player, TimeSpan time) {
    const float start = player.ServerPosition().x;
    player.Profile->Input->WalkAxisToSend = Vector2::Right;
    World.Run(time);
    const float way = player.ServerPosition().x - start;
    player.Profile->Input->WalkAxisToSend = Vector2::Left;
    World.Run(time);
    player.Profile->Input->WalkAxisToSend = Vector2::Zero;
    return way;
  }
  Enemy& PutWalker() { return Arena.CreateEnemy({1, 1}, 1, {1, 1}); }

  TestMatch World;
  class Arena& Arena = *World.Add<Match>([](Match& it) { it.LocationId = 7; }).Arena;
  Player& Caster = World.Join(AccountWithAllPerks());
  Player& Victim = World.Join(2);
};

TEST_F(PerksTest, EveryPerkWorksAndEnds) {
  const struct {
    const char* name;
    std::function<bool()> isInForce;
  } perks[] = {
      {"Bait",
       [&] {
         Enemy* walkers[] = {&PutWalker(), &PutWalker(), &PutWalker(), &PutWalker(), &PutWalker()};
         const bool all =
             std::ranges::all_of(walkers, [&](Enemy* walker) { return walker->TargetPlayer == &Victim; });
         for (Enemy* walker : walkers) walker->Die();
         return all;
       }},
      {"Freeze", [&] { return Walk(Caster, 200ms) > 0 && Walk(Victim, 200ms) == 0; }},
      {"Ink", [&] { return Walk(Caster, 200ms) > 0 && Walk(Victim, 200ms) < 0; }},  // the other way
      {"Magnet",
       [&] {
         const int before = Caster.Kelpos;
         Arena.CreateKelposAt(Victim.ServerPosition() + Vector2{0, 2}, 1);
         World.Run(1s);
         return Caster.Kelpos > before;
       }},
      {"Wall", [&] { return Walk(Victim, 1s) < 1.5f; }},
  };
  ASSERT_EQ(std::size(perks), std::size_t(Caster.Profile->Perks->Count()));
  for (const auto& [name, isInForce] : perks) {
    SCOPED_TRACE(name);
    EXPECT_FALSE(isInForce());
    const PerkBase& perk = Cast(name);
    World.Run(std::chrono::milliseconds(perk.PerkDef().AnimationMs + 100));
    EXPECT_TRUE(isInForce());
    World.Run(std::chrono::milliseconds(perk.Duration()));
    EXPECT_FALSE(isInForce());
    EXPECT_TRUE(perk.IsReloading());
    World.Run(std::chrono::milliseconds(perk.Cooldown()));
    EXPECT_FALSE(perk.IsReloading());
  }
}

TEST_F(PerksTest, PerksWithoutDurationLeaveNothingBehind) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    std::ranges::find(it.Atributes, AttributeType::PerkDuration, &AttributeDef::Type)->MinValue = 0;
    for (PerkDef& perk : it.PerkDefs) perk.AttributeBaseValues[AttributeType::PerkDuration] = 0;
  });
  for (const char* perk : {"Freeze", "Magnet", "Wall"}) {
    Cast(perk);
    World.Run(1s);
  }
  EXPECT_TRUE(World.Domain.All<Trap>().empty());
  EXPECT_TRUE(World.Domain.All<Magnet>().empty());
  EXPECT_TRUE(World.Domain.All<Wall>().empty());
}

TEST_F(PerksTest, FreezeStopsZombies) {
  const Enemy& walker = PutWalker();
  World.Run(1s);
  EXPECT_FALSE(walker.CannotAct());
  Cast("Freeze");
  World.Run(1s);
  EXPECT_TRUE(walker.CannotAct());
  World.Run(3s);
  EXPECT_FALSE(walker.CannotAct());
}

TEST(Walls, PushNobodyThroughFences) {
  constexpr Vector2 Corner{12.65f, 6.65f};
  TestMatch world;
  class Arena& arena = *world.Add<Match>([](Match& it) { it.LocationId = 1; }).Arena;
  Player& player = world.Join(1);
  Enemy& thrown = arena.CreateEnemy({1, 1}, 1, {-5, 0});  // while it flies, physics moves players, too
  const auto raiseWall = [&](int degrees, TimeSpan lifetime) {
    player.SpawnAt(Corner);
    Enemy& walker = arena.CreateEnemy({1, 1}, 1, Corner);
    world.Tick();
    world.Add<Wall>([&](Wall& wall) {
      wall.Radius = 1.5f;
      wall.Position = player.ServerPosition() + 1.4f * Vector2Extention::DegreeToVector2(float(degrees));
      wall.Timer->Start(lifetime);
    });
    thrown.ThrowingForce = Vector2::Right;
    world.Run(2s);
    for (const Vector2 place : {player.ServerPosition(), walker.Position()})
      EXPECT_TRUE(place.x < 13 && place.y < 7) << degrees << ": " << place.ToString();
    walker.Die();
  };
  for (int degrees = 0; degrees < 360; degrees += 15) {
    raiseWall(degrees, 1s);
    raiseWall(degrees, 200ms);  // it is gone before the zombie can walk
  }
}

TEST_F(PerksTest, APuddleHurtsPlayersInItUntilItDries) {
  const TrapDef& def = BaseDataFacade::Instance().TrapDefs.First("FirePuddle");
  Trap::Spawn(Caster, "FirePuddle", Victim.ServerPosition(), Caster.Profile);
  World.Run(std::chrono::milliseconds(2 * def.UseDelayMs + 300));
  EXPECT_EQ(Victim.Health, Victim.MaxHealth() - 2 * def.DamagePerRound);
  EXPECT_EQ(Caster.Health, Caster.MaxHealth());
  World.Run(std::chrono::milliseconds(def.LifetimeMs));
  EXPECT_TRUE(World.Domain.All<Trap>().empty());

  Trap::Spawn(Caster, "JamPuddle", Victim.ServerPosition(), nullptr);  // isn't defined
  EXPECT_TRUE(World.Domain.All<Trap>().empty());
}

}  // namespace
}  // namespace kelpo
