#include <gmock/gmock.h>

#include <map>

#include "definitions/fixtures/PlayableSet.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "presentation/bullets/BulletView.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

// In this match, bots shoot at everything that moves, with their first weapon.
TEST(BulletViews, ShowEachBulletOnce) {
  const TestLog log;
  Stage stage;
  WatchedMatch match(stage);
  const Domain& world = match.Client.World.Domain;
  int own = 0, others = 0;
  for (int i = 0; i < 30 * 60; ++i) {
    match.RunFrame();
    std::map<const Actor*, int> shown;
    for (const PDBulletView* view : world.All<PDBulletView>())
      shown[view->Model()] += view->Object().IsActive();
    for (const PDBullet* bullet : world.All<PDBullet>()) {
      const bool isOwn = bullet->OwnerProfile->IsCurrent();
      const bool isSeen = !bullet->IsDead && isOwn != bullet->Node->IsNetEntity();
      ASSERT_EQ(shown[bullet], isSeen);
      (isOwn ? own : others) += isSeen;
    }
  }
  EXPECT_GT(own, 100);
  EXPECT_GT(others, 100);
  EXPECT_THAT(log.Complaints(), testing::Each(testing::HasSubstr("BotEntity")));
}

struct QuietShots : QuietMatch, testing::Test {};

TEST_F(QuietShots, LeaveTheBarrelOfARunningPlayer) {
  const auto isFlying = [](const PDBulletView* it) { return it->Object().IsActive(); };
  for (const Vector2 walk : {Vector2{0, 1}, {0, -1}, {1, 0}, {-1, 0}}) {
    Controls().WalkAxis = walk;
    RunFor(1s);
    Controls().TapDirection = {1, 0};
    Controls().TappedInLastFrame = true;
    RunUntil([&] { return std::ranges::any_of(AllOnClient<PDBulletView>(), isFlying); });
    const auto views = AllOnClient<PDBulletView>();
    const Vector2 bullet = (*std::ranges::find_if(views, isFlying))->Place().FlatPosition();
    const Vector2 barrel = _self->Place().FlatPosition() + Vector2{0.5f, 0.28f};
    EXPECT_LT(Vector2::Distance(bullet, barrel), 0.1f) << walk.ToString();
  }
}

// Enemies are drawn beside the player that they bite.
TEST_F(QuietShots, HitTheEnemyUnderTheMousePointer) {
  const std::vector<Player*> players = AllOnServer<Player>();
  auto& input = _stage.The<UserInput>();
  for (const Vector2 place : {Vector2{0, 2}, {1, -2}, {-2, 1}}) {
    players[0]->SpawnAt({0, 0});
    players[1]->SpawnAt(place);
    Enemy& enemy = AllOnServer<Arena>().front()->CreateEnemy({2, 1}, 1, place);
    enemy.SetAggressiveTarget(*players[1]);
    RunFor(3s);
    const auto views = AllOnClient<EnemyView>();
    const EnemyView& view = **std::ranges::find_if(views, [](auto* it) { return it->Object().IsActive(); });
    const Vector2 seen = view.Object().Find("Body")->Transform().FlatPosition() + Vector2{0, 0.5f};
    const Vector2 pixel = _stage.The<Painter>().MainCamera()->ToScreen(seen);
    input.SetMouse(pixel);
    RunFor(50ms);
    input.SetTouch({UserInput::Mouse, TouchPhase::Began, pixel});
    RunFor(50ms);
    input.SetTouch({UserInput::Mouse, TouchPhase::Ended, pixel});
    RunFor(800ms);
    EXPECT_LT(enemy.Health, enemy.MaxHealth()) << place.ToString();
    enemy.Die();
    RunFor(500ms);
  }
}

// A rocket can hit an enemy in the tick in which it is fired, before anybody has seen it.
TEST_F(QuietShots, BurstWhereTheyHit) {
  constexpr Vector2 Place{3, 2};
  BaseWeapon& weapon = *OnServer().GetUltimateWeapon();
  auto& rockets = _match.Online.Server.Add<ModelPool<SelfGuidedBullet>>();
  rockets.GetOrCreate([&](SelfGuidedBullet& it) { it.Initialize(weapon, Place); }).Die();
  RunFor(200ms);
  const Vector2 burst = AllOnClient<BulletExplosionView>().at(0)->Place().FlatPosition();
  EXPECT_LT(Vector2::Distance(burst, Place), 0.5f);
}

TEST_F(QuietShots, GrowOnTheirWayIfTheyAreFoam) {
  BaseWeapon& weapon = *OnServer().GetUltimateWeapon();
  auto& foam = _match.Online.Server.Add<ModelPool<FoamBlasterBullet>>();
  foam.GetOrCreate([&](FoamBlasterBullet& it) { it.Initialize(weapon, {3, 2}); }).Launch({-1, 0});
  // The upper side of its picture, with the highlights.
  const auto top = [this] {
    return AllOnClient<BulletView>().at(0)->Object().Find("Body")->Transform().ToWorld().Axes[1].y;
  };
  RunFor(300ms);
  const float before = top();
  EXPECT_GT(before, 0) << "it is upside down, as it flies to the left";
  RunFor(600ms);
  EXPECT_GT(top(), 1.5f * before);
}

TEST(BulletViews, DisappearWithoutADeathAnimation) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (WeaponDef& weapon : it.WeaponDefs) {
      if (weapon.Bullet) weapon.Bullet->DeathAnimation = "";
    }
  });
  Stage stage;
  WatchedMatch match(stage);
  match.Run(9600ms);
  const Domain& world = match.Client.World.Domain;
  EXPECT_FALSE(world.All<PDBulletView>().empty());
  EXPECT_TRUE(world.All<BulletExplosionView>().empty());
}

}  // namespace
}  // namespace kelpo
