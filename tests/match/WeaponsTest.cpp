#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "foundation/Polygon.h"
#include "foundation/Vector2Extention.h"
#include "match/PhysicsHelpers.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/fixtures/TestMatch.h"
#include "match/level/Arena.h"
#include "match/level/Match.h"
#include "match/level/Obstacle.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {
namespace {

using testing::ElementsAre;

// A player on an empty field who shoots with one weapon at the nearest enemy.
struct ShootingRange {
  explicit ShootingRange(const WeaponDef& def) {
    Arena.DestroyAll<Obstacle>();
    UserProfileEntry account = NewAccount(1);
    account.InventorySlot = InventorySlotEntry{.WeaponStandard = def.Id};
    Player = &World.Join(account);
    Player->Profile->InitForBot();
    Player->OnStartClient();
    Player->SpawnAt({0, 0});
    Tick();
    Weapon = Player->CurrentWeapon();
    Weapon->Refill(Weapon->MaxAmmo());
    Player->Profile->Input->IsAutoAimHeld = true;
  }
  explicit ShootingRange(std::string_view weapon)
      : ShootingRange(BaseDataFacade::Instance().WeaponDefs.First(weapon)) {}

  // Creates an enemy that doesn't move.
  Enemy& PutWalker(Vector2 position) {
    Enemy& enemy = Arena.CreateEnemy({1, 1}, 1, position);
    enemy.IsPassive = true;
    enemy.StatusEffectHolder->ApplyStatusEffect(*Player, StatusEffectType::Freeze, 60'000);
    return enemy;
  }

  void Tick() {
    ++World.CurrentFrameId;
    Player->Profile->Input->SharedUpdate(UpdateSide::Client);
    Player->SharedUpdate(UpdateSide::Client);
    World.Tick();
  }
  // Returns the damage to the enemy in each tick. The enemy is healed in every tick and can't die.
  std::vector<float> Hurt(Enemy& enemy, int ticks) {
    std::vector<float> damage;
    while (ticks-- > 0) {
      enemy.Health = 1000;
      Tick();
      damage.push_back(1000 - enemy.Health);
    }
    return damage;
  }

  TestMatch World;
  class Arena& Arena = *World.Add<Match>([](Match& it) { it.LocationId = 7; }).Arena;
  class Player* Player;
  BaseWeapon* Weapon = nullptr;
};

struct WeaponsTest : testing::Test {
  WeaponsTest() { UsePlayableSet(); }
};

std::vector<float> Hits(std::vector<float> damage) {
  std::erase(damage, 0);
  return damage;
}

TEST_F(WeaponsTest, EveryWeaponKillsAtAnyDistanceInItsRange) {
  for (const WeaponDef& def : BaseDataFacade::Instance().WeaponDefs) {
    for (const Vector2 direction : {Vector2{1, 0}, Vector2{0, 1}, Vector2{0, -1}, Vector2{-0.6f, 0.8f}}) {
      ShootingRange range(def);
      for (float distance = 0; distance < range.Weapon->Range(); distance += 0.5f) {
        const Enemy& walker = range.PutWalker(direction * distance);
        range.Weapon->Refill(range.Weapon->MaxAmmo());
        for (int i = 0; i < 100 && !walker.IsDead; ++i) range.Tick();
        EXPECT_TRUE(walker.IsDead) << def.Name << " at " << distance << " to " << direction.ToString();
      }
    }
  }
}

TEST_F(WeaponsTest, EveryFourthBlowOfTheBatDoesDoubleDamage) {
  ShootingRange range("Bat");
  EXPECT_THAT(Hits(range.Hurt(range.PutWalker({1, 0}), 46)), ElementsAre(24, 24, 24, 48, 24, 24, 24, 48));
}

TEST_F(WeaponsTest, AFreeShotNeedsAmmunitionToo) {
  ShootingRange range("Hammer");  // every fifth blow is free
  range.Weapon->Refill(4);
  EXPECT_EQ(Hits(range.Hurt(range.PutWalker({1, 0}), 100)).size(), 4u);
  range.Weapon->Refill(4);
  EXPECT_EQ(Hits(range.Hurt(range.PutWalker({1, 0}), 100)).size(), 5u);
}

// A blow lands some time after the player has begun it.
TEST_F(WeaponsTest, ABlowEndsWithThePlayersLife) {
  for (const std::string_view weapon : {"Bat", "Hammer"}) {
    ShootingRange range(weapon);
    Enemy& walker = range.PutWalker({1, 0});
    while (!range.Weapon->IsPerformingLongAttack) range.Tick();
    range.Player->Kill(nullptr);
    range.Tick();
    range.Player->SpawnAt({0, 0});
    EXPECT_THAT(Hits(range.Hurt(walker, 10)), ElementsAre()) << weapon;
    EXPECT_EQ(range.Weapon->Ammo, range.Weapon->MaxAmmo());
  }
}

// A player who changes weapons during a blow finishes it when they take the weapon again.
TEST_F(WeaponsTest, ABlowThatWasPutOffGoesWhereThePlayerTurnedMeanwhile) {
  for (const std::string_view weapon : {"Bat", "Hammer"}) {
    ShootingRange range(weapon);
    Input& controls = *range.Player->Profile->Input;
    const Enemy& first = range.PutWalker({1.2f, 0});
    while (!range.Weapon->IsPerformingLongAttack) range.Tick();
    controls.CurrentWeapon = 1;
    controls.IsAutoAimHeld = false;
    controls.DirectionAxis = Vector2::Left;
    Enemy& second = range.PutWalker({-1.2f, 0});
    EXPECT_THAT(Hits(range.Hurt(second, 10)), ElementsAre());
    controls.CurrentWeapon = 0;
    EXPECT_EQ(Hits(range.Hurt(second, 10)).size(), 1u) << weapon;
    EXPECT_EQ(first.Health, first.MaxHealth()) << weapon;
  }
}

// Authors can make the pause between two blows shorter than a blow takes.
TEST_F(WeaponsTest, BlowsDontReplaceEachOther) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (WeaponDef& weapon : it.WeaponDefs) weapon.AttributeBaseValues[AttributeType::WeaponShootDelay] = 100;
  });
  for (const auto& [weapon, ticksPerBlow] : {std::pair("Bat", 2), std::pair("Hammer", 4)}) {
    ShootingRange range(weapon);
    const std::size_t hits = Hits(range.Hurt(range.PutWalker({1, 0}), 10 * ticksPerBlow + 1)).size();
    EXPECT_EQ(hits, 10u) << weapon;
  }
}

TEST_F(WeaponsTest, ABurstEndsWithThePlayersLife) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (WeaponDef& weapon : it.WeaponDefs) {
      weapon.AttributeBaseValues[AttributeType::WeaponBurstCount] = 5;
      weapon.AttributeBaseValues[AttributeType::WeaponBurstDelay] = 300;
    }
  });
  for (const std::string_view weapon : {"Pistol", "RocketLauncher"}) {
    ShootingRange range(weapon);
    Enemy& walker = range.PutWalker({1, 0});
    EXPECT_EQ(Hits(range.Hurt(walker, 6)).size(), 1u);
    range.Player->Kill(nullptr);
    range.Hurt(walker, 2);  // what has been shot before still hits
    EXPECT_THAT(Hits(range.Hurt(walker, 20)), ElementsAre()) << weapon;
    range.Player->SpawnAt({0, 2});
    EXPECT_THAT(Hits(range.Hurt(range.PutWalker({1, 2}), 20)), ElementsAre()) << weapon;
  }
}

TEST_F(WeaponsTest, TheHeatRayGetsHotterAndNeedsAClearLine) {
  const auto& settings = *BaseDataFacade::Instance().CommonSettings->LaserWeapon;
  ShootingRange range("HeatRay");
  Enemy& walker = range.PutWalker({2, 0});
  const std::vector<float> damage = Hits(range.Hurt(walker, 30));
  EXPECT_EQ(damage.front(), settings.MinDamage);
  EXPECT_EQ(damage.back(), settings.MaxDamage);
  EXPECT_TRUE(std::ranges::is_sorted(damage));

  range.PutWalker({3, 0});
  EXPECT_EQ(range.Hurt(walker, 1).front(), settings.MaxDamage);  // the nearer enemy is hit
  range.World.Add<Wall>([](Wall& wall) {
    wall.Position = {4, 0};
    wall.Radius = 0.5f;
  });
  EXPECT_EQ(range.Hurt(walker, 1).front(), 0);
}

TEST_F(WeaponsTest, DyingEnemiesShieldNobody) {
  for (const auto& [weapon, distance, ticks] :
       {std::tuple("HeatRay", 1.0f, 2), std::tuple("RocketLauncher", 0.5f, 5)}) {
    ShootingRange range(weapon);
    Enemy& walker = range.PutWalker({2, 0});
    range.PutWalker({distance, 0}).HitBy(range.Player->Profile, 1000, false);
    EXPECT_FALSE(Hits(range.Hurt(walker, ticks)).empty()) << weapon;
  }
}

TEST_F(WeaponsTest, EnemiesKeepBurningAfterTheBubbleGunStops) {
  ShootingRange range("BubbleGun");
  Enemy& walker = range.PutWalker({2, 0});
  range.Hurt(walker, 5);
  range.Player->Profile->Input->IsAutoAimHeld = false;
  EXPECT_THAT(Hits(range.Hurt(walker, 40)), testing::AllOf(testing::SizeIs(5), testing::Each(5)));
}

TEST_F(WeaponsTest, TheBubbleGunCanShootAllAround) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (WeaponDef& weapon : it.WeaponDefs)
      weapon.AttributeBaseValues[AttributeType::WeaponShootScatter] = 360;
  });
  for (int angle = 0; angle < 360; angle += 30) {
    ShootingRange range("BubbleGun");
    range.PutWalker({0.8f, 0});  // the player aims at the nearest
    Enemy& walker = range.PutWalker(2.5f * Vector2Extention::DegreeToVector2(float(angle)));
    EXPECT_THAT(Hits(range.Hurt(walker, 10)), testing::SizeIs(5)) << angle;
  }
}

TEST_F(WeaponsTest, TheBubbleGunHitsAllEnemiesEvenIfTheyDoNotBurn) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (WeaponDef& weapon : it.WeaponDefs) weapon.AttributeBaseValues[AttributeType::WeaponDotDuration] = 0;
  });
  ShootingRange range("BubbleGun");
  const Enemy* walkers[] = {&range.PutWalker({1, 0}), &range.PutWalker({2, 0})};
  for (int i = 0; i < 100; ++i) range.Tick();
  for (const Enemy* walker : walkers) EXPECT_TRUE(walker->IsDead);
}

TEST_F(WeaponsTest, RocketsTurnTowardsTheirTarget) {
  ShootingRange range("RocketLauncher");
  Enemy& walker = range.PutWalker({0, 3});
  Input& input = *range.Player->Profile->Input;
  input.IsAutoAimHeld = false;
  input.IsManualAiming = true;
  input.DirectionAxis = Vector2::Right;
  EXPECT_THAT(Hits(range.Hurt(walker, 12)), ElementsAre(75));
}

TEST_F(WeaponsTest, FoamDoesMoreDamageFartherAway) {
  const auto damageAt = [](float distance) {
    ShootingRange range("FoamBlaster");
    return Hits(range.Hurt(range.PutWalker({distance, 0}), 20)).at(0);
  };
  EXPECT_NEAR(damageAt(1), 55, 10);
  EXPECT_NEAR(damageAt(4.5f), 90, 10);
}

TEST_F(WeaponsTest, FoamWithoutTimeToFlyReachesNobody) {
  const ChangedPlayableSet set(
      [](DefinitionsDto& it) { it.CommonSettings->FoamBlaster->TimeTillMaxDamageMs = 0; });
  ShootingRange range("FoamBlaster");
  EXPECT_THAT(Hits(range.Hurt(range.PutWalker({4, 0}), 60)), testing::IsEmpty());
}

TEST_F(WeaponsTest, ABurstHasTheDefinedNumberOfShots) {
  DefinitionsDto changed = PlayableSet();
  const auto bat = std::ranges::find(changed.WeaponDefs, "Bat", &WeaponDef::Name);
  bat->AttributeBaseValues[AttributeType::WeaponBurstCount] = 3;
  bat->AttributeBaseValues[AttributeType::WeaponBurstDelay] = 100;
  bat->AttributeBaseValues[AttributeType::WeaponShootDelay] = 500;
  bat->DelayBeforeShoot = 0;
  BaseDataFacade::InitFromDto(std::move(changed));
  ShootingRange range("Bat");

  std::string shots;
  for (const float damage : range.Hurt(range.PutWalker({1, 0}), 16)) shots += damage > 0 ? 'x' : '.';
  EXPECT_EQ(shots, "x....xxx....xxx.");
}

TEST_F(WeaponsTest, AnObstacleBehindThePlayerStopsNoBullet) {
  for (const Vector2 side : {Vector2::Up, Vector2::Down, Vector2::Left}) {
    ShootingRange range("Pistol");
    const Polygon wall{{{-1, 1}, {1, 1}, {1, -1}, {-1, -1}}};
    CreatePolygonBody(range.World.Physics(), nullptr, true, side * (1 + Player::Radius), wall, true);
    EXPECT_GT(Hits(range.Hurt(range.PutWalker(side * -2), 10)).size(), 1u) << side.ToString();
    EXPECT_GT(Hits(range.Hurt(range.PutWalker({side.y, -side.x}), 10)).size(), 1u) << side.ToString();
  }
}

}  // namespace
}  // namespace kelpo
