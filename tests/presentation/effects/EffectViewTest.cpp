#include <gmock/gmock.h>

#include "engine/picture/SortingGroup.h"
#include "engine/stage/ObjectTemplate.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/level/Arena.h"
#include "match/perks/Wall.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/effects/EffectView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/TestLog.h"

namespace kelpo {
namespace {

class EffectViewTest : public testing::Test, protected QuietMatch {
 protected:
  static bool Plays(const EffectView& view, const char* animation) {
    return view.Object().IsActive() && view.Object().Find("Body")->Get<Figure>()->Plays(animation, 0);
  }

  TestLog _log;
};

TEST_F(EffectViewTest, ShieldsDisappearInTime) {
  const auto protect = [this](int ms) {
    OnServer().StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Shield, ms);
  };
  protect(3200);
  RunFor(1100ms);
  const EffectView& shield = *_self->ShieldEffect;
  EXPECT_TRUE(Plays(shield, "idle"));
  RunFor(600ms);
  EXPECT_TRUE(Plays(shield, "disappear"));
  RunFor(1700ms);
  EXPECT_FALSE(shield.Object().IsActive());
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());

  protect(1799);  // shorter than the shield needs to disappear
  RunFor(200ms);
  EXPECT_FALSE(shield.Object().IsActive());
  EXPECT_EQ(_log.Complaints().size(), 1u);
}

TEST_F(EffectViewTest, ShieldsThatAreTooShortStayHidden) {
  OnServer().StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Shield, 1799);
  RunUntil([this] { return _self->ShieldEffect() != nullptr; });
  EXPECT_FALSE(_self->ShieldEffect->Object().IsActive());
  EXPECT_THAT(_log.Complaints(), testing::ElementsAre(testing::HasSubstr("disappear duration 1800")));
}

TEST_F(EffectViewTest, GravesStayUntilTheRespawn) {
  RunUntil([this] { return _self->Object().Find("Body/Front")->Get<Figure>()->IsDressed(); });
  RunFor(100ms);
  const Vector2 place = OnServer().ServerPosition();
  OnServer().Kill(nullptr);
  RunUntil([this] { return !AllOnClient<GraveEffectView>().empty(); });
  const GraveEffectView& grave = *AllOnClient<GraveEffectView>().front();
  EXPECT_LT(Vector2::Distance(grave.Place().FlatPosition(), place), 0.1f);
  EXPECT_TRUE(AllOnClient<PlayerDeathEffectView>().empty());
  RunFor(1s);
  EXPECT_TRUE(Plays(grave, "idle"));
  RunUntil([this] { return AllOnClient<GraveEffectView>().empty(); });
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(EffectViewTest, CanCoverAnotherObject) {
  auto& effect =
      _match.Client.World.Container.Create<EffectView>([](EffectView& it) { it.EffectName = "bait"; });
  effect.Appear();
  RunFor(500ms);
  effect.PutOnObject(_self->Object());
  const auto areaOf = [](const AnyView& view) {
    return view.Object().AllBelow<Renderer>().front()->Bounds();
  };
  const Rect inside = areaOf(*_self), around = areaOf(effect);
  EXPECT_GE(around.width, inside.width);
  EXPECT_GE(around.height, inside.height);
}

TEST_F(EffectViewTest, RaysEndAtObstacles) {
  auto& ray = WeaponShootEffect::Create("fx_fireBurn", *_self->Model);
  const auto lengthTo = [&](Vector2 direction, int frames = 200) {
    for (int frame = 0; frame < frames; ++frame) ray.SetDirectedPosition({0, 0}, direction);
    return ray.Object().Find("fx_fireburn/Ray")->Transform().LocalScale->x;
  };
  const auto isBehindEnemies = [&] { return ray.Object().Get<SortingGroup>()->SortingOrder < 0; };
  const float range = _self->Model->CurrentWeapon()->ShootDistance();
  _match.Client.World.Container.Create<Wall>([](Wall& it) { it.Position = {3, 0}, it.Radius = 1; });
  EXPECT_NEAR(lengthTo({1, 0}, 1), 1.2f, 0.3f);
  EXPECT_LT(lengthTo({-1, 0}, 1), 2);  // it grows gradually
  EXPECT_NEAR(lengthTo({-1, 0}), range - 0.5f, 0.01f);
  EXPECT_NEAR(lengthTo({1, 0}, 1), 1.2f, 0.3f);

  for (const float x : {1.2f, -2.0f})
    AllOnServer<Arena>().front()->CreateEnemy(EnemyDescriptor{1, 1}, 1, {x, 0});
  RunFor(300ms);
  // The ray doesn't stop at an enemy who stands in front of the wall.
  EXPECT_NEAR(lengthTo({1, 0}), 1.2f, 0.3f);
  EXPECT_TRUE(isBehindEnemies());
  EXPECT_NEAR(lengthTo({-1, 0}), 1.2f, 0.1f);
  EXPECT_FALSE(isBehindEnemies());

  // Nothing is left of a dead enemy.
  for (Enemy* enemy : AllOnServer<Enemy>()) enemy->HitBy(OnServer().Profile, 1000, false);
  RunFor(2s);
  EXPECT_NEAR(lengthTo({-1, 0}), range - 0.5f, 0.01f);
}

TEST_F(EffectViewTest, WeaponsCanHaveOtherEffects) {
  for (const auto& [name, file] :
       {std::pair("fx_fireBurn", "fx_fireburn"), std::pair("fx_bubblesGun", "fx_bubblesgun")}) {
    const auto pattern =
        _match.Resources.Library.Find<ObjectTemplate>(std::string("fxs_prefabs_battle_") + file);
    while (!pattern->Object().Children().empty()) pattern->Object().Children().front()->DestroyNow();
    WeaponShootEffect::Create(name, *_self->Model).SetDirectedPosition({0, 0}, {1, 0});
  }
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
