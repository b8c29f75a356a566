#include <gmock/gmock.h>

#include <set>

#include "definitions/EnemySettings.h"
#include "match/NamedTimers.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/EnemyTimers.h"
#include "match/level/Arena.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "presentation/enemies/EnemyView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

constexpr EnemyDescriptor Walker{1, 1}, Runner{1, 2}, Black{2, 1}, Fat{2, 3};

class EnemyViewTest : public testing::Test, protected QuietMatch {
 protected:
  EnemyViewTest() { OnServer().SpawnAt({0, 0}); }

  // Adds an enemy on the server, `x` to the right of the player.
  Enemy& Add(EnemyDescriptor kind = Walker, float x = 2) {
    return AllOnServer<Arena>().front()->CreateEnemy(kind, 1, {x, 0});
  }
  // The view of the only enemy, or of the latest kind.
  EnemyView& View() { return *AllOnClient<EnemyView>().back(); }
  // Where the enemy is drawn, and to which side it looks.
  const Transform& BodyPlace() { return BodyPlace(View()); }
  static const Transform& BodyPlace(const EnemyView& view) { return view.Object().Find("Body")->Transform(); }
  SkeletonAnimation& Body() { return *View().Object().Find("Body")->Get<SkeletonAnimation>(); }
  bool Plays(int track, const char* animation) {
    const auto entry = Body().State().Current(track);
    return entry != nullptr && entry->Shows(animation);
  }
  bool IsWhite() { return View().Object().Find("Body")->Get<Renderer>()->Properties.Dark == Color::White; }
  void Kill(Enemy& enemy) { enemy.HitBy(OnServer().Profile, 1000, false); }

  TestLog _log;
};

TEST_F(EnemyViewTest, IsReusedForTheNextEnemy) {
  int voices = 0;
  const auto count = [&](const GameViewEventEnemyVoice& it) { voices += it.IsStart ? 1 : -1; };
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventEnemyVoice>(count);
  for (const float x : {3.0f, -2.0f}) {
    Enemy& enemy = Add(Walker, x);
    RunFor(300ms);
    EXPECT_TRUE(View().Object().IsActive());
    EXPECT_TRUE(Plays(2, "appear"));
    EXPECT_LT(Vector2::Distance(View().Place().FlatPosition(), enemy.Position), 0.1f);
    RunFor(1500ms);
    EXPECT_TRUE(Plays(0, "walk1") || Plays(0, "walk2"));
    EXPECT_EQ(BodyPlace().LocalScale->x, x > 0 ? -1 : 1);
    EXPECT_EQ(voices, 1);
    Kill(enemy);
    RunFor(200ms);
    EXPECT_EQ(AllOnClient<EnemyExplosionView>().size(), 1u);
    RunFor(2s);
    EXPECT_FALSE(View().Object().IsActive());
    EXPECT_FALSE(AllOnClient<EnemyExplosionView>().front()->Object().IsActive());
    EXPECT_EQ(voices, 0);
  }
  EXPECT_EQ(AllOnClient<EnemyView>().size(), 1u);
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(EnemyViewTest, RisesAtItsPlaceAndFacesItsVictim) {
  for (const float x : {3.0f, -3.0f}) {
    Enemy& enemy = Add(Walker, x);
    RunFor(200ms);
    const Transform& body = BodyPlace();
    const Vector2 place = body.FlatPosition();
    while (enemy.Velocity() == Vector2::Zero) {
      _match.RunFrame();
      EXPECT_EQ(body.LocalScale->x, x > 0 ? -1 : 1);
      EXPECT_LT(Vector2::Distance(body.FlatPosition(), place), 0.01f);
    }
    Kill(enemy);
    RunFor(2s);
  }
}

TEST_F(EnemyViewTest, KeepsItsSideOnTheWayDown) {
  AllOnServer<Arena>().front()->CreateEnemy(Runner, 1, {0, 5});
  const auto side = [this] { return BodyPlace().LocalScale->x; };
  RunFor(1s);
  int turns = 0;
  float last = side();
  while (View().Place().FlatPosition().y > 1.5f) {
    _match.RunFrame();
    turns += side() != last;
    last = side();
  }
  EXPECT_LE(turns, 1);
}

// They push against it from below, and step aside whenever there is room.
TEST_F(EnemyViewTest, KeepsItsSideInFrontOfAWall) {
  _match.Online.Server.Add<Wall>([](Wall& it) {
    it.Radius = 1.5f;
    it.Timer->Start(1min);
  });
  for (int i = 0; i < 14; ++i) AllOnServer<Arena>().front()->CreateEnemy(Walker, 2, {0, -2.5f});
  RunFor(4s);
  const auto sides = [this] {
    std::vector<float> all;
    for (const EnemyView* view : AllOnClient<EnemyView>()) all.push_back(BodyPlace(*view).LocalScale->x);
    return all;
  };
  const std::vector<float> before = sides();
  for (int frame = 0; frame < 200; ++frame, _match.RunFrame()) ASSERT_EQ(sides(), before) << frame;
}

TEST_F(EnemyViewTest, MovesItsLegsUntilItStands) {
  Add(Runner);
  RunFor(1s);
  const Transform& body = BodyPlace();
  for (int frame = 0; frame < 100; ++frame) {
    const Vector2 before = body.FlatPosition();
    _match.RunFrame();
    const float way = Vector2::Distance(before, body.FlatPosition());
    EXPECT_TRUE(way < 0.004f || Plays(0, "walk1") || Plays(0, "walk2")) << way;
  }
}

TEST_F(EnemyViewTest, HasTheUsualAnimationsIfTheDefinitionsNameNone) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    for (EnemyViewDef& looks : it.EnemyViewDefs) looks.Animations = std::nullopt;
  });
  Add();
  RunFor(1500ms);
  EXPECT_TRUE(Plays(0, "slow_walk"));
  RunUntil([this] { return Plays(1, "attack"); });
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(EnemyViewTest, IsVisibleIfTheDefinitionsNameAnUnknownSkin) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.EnemySettingsDefs[0].EnemyTypes[0].SubTypes[0].ViewSkinNames = {"Pirate"};
  });
  Add();
  RunFor(300ms);
  EXPECT_TRUE(Plays(2, "appear"));
  EXPECT_THAT(_log.Complaints(), testing::ElementsAre(testing::HasSubstr("there is no skin \"Pirate\"")));
}

TEST_F(EnemyViewTest, IsShownBesideItsVictim) {
  // The match is seen from the first one's client.
  const std::vector<Player*> players = AllOnServer<Player>();
  players[1]->SpawnAt({5, 0});
  Enemy* const enemies[] = {&Add(Black, 2), &Add(Black, 3)};
  for (int i : {0, 1}) enemies[i]->SetAggressiveTarget(*players[i]);
  RunFor(5s);
  std::vector<Vector2> places;
  for (EnemyView* view : AllOnClient<EnemyView>()) {
    const Vector2 player = view->Model->TargetPlayer->ServerPosition();
    EXPECT_LT(Vector2::Distance(view->Place().FlatPosition(), player), 0.2f);
    places.push_back(BodyPlace(*view).FlatPosition());
    EXPECT_GT(Mathf::Abs(places.back().x - player.x), 0.3f);
    EXPECT_GT(places.back().y, player.y - 0.2f);
  }
  for (Enemy* enemy : enemies) Kill(*enemy);
  RunFor(500ms);
  for (int i : {0, 1}) {
    const Vector2 place = BodyPlace(*AllOnClient<EnemyView>()[i]).FlatPosition();
    EXPECT_LT(Vector2::Distance(place, places[i]), 0.05f);
  }
}

TEST_F(EnemyViewTest, DoesNotDartAroundItsVictim) {
  Add(Walker, 0.5f);
  RunFor(2s);
  const Transform& body = BodyPlace();
  float fastest = 0;
  for (int frame = 0; frame < 200; ++frame) {
    Controls().WalkAxis = {frame % 100 < 50 ? 1.0f : -1.0f, 0};
    const Vector2 before = body.FlatPosition();
    _match.RunFrame(16ms);
    fastest = std::max(fastest, Vector2::Distance(body.FlatPosition(), before) / 0.016f);
  }
  EXPECT_LT(fastest, 3.5f);
}

// The player has just run past it.
TEST_F(EnemyViewTest, FacesItsVictimWhenItStrikes) {
  const Enemy& enemy = Add(Walker, 3);
  RunFor(1500ms);
  OnServer().SpawnAt(enemy.Position + Vector2{0.6f, 0});
  RunUntil([this] { return Plays(1, "attack"); });
  for (; Plays(1, "attack"); _match.RunFrame()) EXPECT_EQ(BodyPlace().LocalScale->x, 1);
}

TEST_F(EnemyViewTest, StrikesWhenItHurts) {
  const auto reach = [this] { return Body().Skeleton().Bone("head").Origin.x; };
  RunFor(7s);  // the player's shield ends
  for (const EnemyDescriptor kind : {Walker, Runner, Black}) {
    Enemy& enemy = Add(kind, 1);
    RunUntil([this] { return _self->Model->Health < 100; });
    const float strike = reach();
    float farthest = 0;
    for (int frame = 0; frame < 100; ++frame, _match.RunFrame()) farthest = std::max(farthest, reach());
    EXPECT_GT(strike, 0.8f * farthest);
    Kill(enemy);
    OnServer().Health = 100;
    RunFor(1s);
  }
}

// Players who are far from the server see themselves ahead of the match.
TEST_F(EnemyViewTest, ReachesAVictimWhoRunsAway) {
  RunFor(7s);  // the player's shield ends
  _match.Client.Delay = 200ms;
  const Enemy& enemy = Add(Walker, -0.6f);
  RunUntil([&] { return enemy.NamedTimers->IsInProgress(EnemyTimers::Hit); });
  Controls().WalkAxis = {1, 0};
  RunUntil([this] { return _self->Model->Health < 100; });
  const Vector2 place = BodyPlace().FlatPosition();
  EXPECT_LT(Vector2::Distance(place, _self->Place().FlatPosition()), 1.2f);
}

TEST_F(EnemyViewTest, DoesNotLeapIntoWalls) {
  _match.Client.World.Container.Create<Wall>([](Wall& it) { it.Position = Vector2::Zero, it.Radius = 0.6f; });
  OnServer().SpawnAt({-1.8f, 0});
  Add(Walker, -1);
  RunFor(300ms);
  RunUntil([this] { return Plays(1, "attack"); });
  OnServer().SpawnAt({1.2f, 0});
  for (; Plays(1, "attack"); _match.RunFrame()) EXPECT_GT(BodyPlace().FlatPosition().Magnitude(), 0.6f);
}

TEST_F(EnemyViewTest, ShakesTheGroundBelowIt) {
  Add(Fat, 1);
  RunFor(1s);
  const SceneObject& shock = *View().Object().Find("Attack");
  RunUntil([&] { return shock.IsActive(); });
  RunFor(600ms);
  EXPECT_NE(View().Shift(), Vector2());
  EXPECT_EQ(Vector2(shock.Transform().LocalPosition()), View().Shift());
}

TEST_F(EnemyViewTest, ShowsHowFarItStrikesBack) {
  Enemy& fat = Add(Fat, 4);
  RunFor(1200ms);
  const SceneObject& shock = *View().Object().Find("Attack");
  EnemySubType kind = *View().Kind;
  View().Kind = &kind;
  kind.AttackOnHit = false;
  fat.HitBy(OnServer().Profile, 1, false);
  RunFor(600ms);
  EXPECT_FALSE(shock.IsActive());

  kind.AttackOnHit = true;
  kind.AttackOnHitDelayMs = 1000;
  fat.HitBy(OnServer().Profile, 1, false);
  RunFor(1100ms);
  EXPECT_TRUE(shock.IsActive());
  const auto entry = shock.Get<SkeletonAnimation>()->State().Current(1);
  EXPECT_TRUE(entry != nullptr && entry->Shows("damage") && !entry->IsComplete());
  EXPECT_GT(shock.Get<Renderer>()->Bounds().Size().y, 2 * (fat.Range() + fat.Radius()));
}

// A frozen or stunned zombie strikes back as soon as it can.
TEST_F(EnemyViewTest, ThreatensToStrikeBackUntilItDoes) {
  RunFor(7s);  // the player's shield ends
  for (const auto effect : {StatusEffectType::Freeze, StatusEffectType::Stun}) {
    OnServer().Health = 100;
    Enemy& fat = Add(Fat, 1.2f);
    fat.StatusEffectHolder->ApplyStatusEffect(OnServer(), effect, 4000);
    RunFor(1500ms);
    fat.HitBy(OnServer().Profile, 1, false);
    RunFor(200ms);
    SkeletonAnimation& ground = *View().Object().Find("Attack")->Get<SkeletonAnimation>();
    bool threatens = false;
    RunUntil([&] {
      if (_self->Model->Health < 100) return true;
      const auto sparks = ground.State().Current(1);
      threatens = sparks != nullptr && sparks->Shows("damage") && !sparks->IsComplete();
      return false;
    });
    EXPECT_TRUE(threatens) << int(effect);
    Kill(fat);
    RunFor(2s);
  }
}

// The freeze ends first.
TEST_F(EnemyViewTest, FinishesItsStrikeWhenItCanActAgain) {
  RunFor(7s);  // the player's shield ends
  Enemy& fat = Add(Fat, 1.2f);
  RunUntil([&] { return fat.NamedTimers->IsInProgress(EnemyTimers::Hit); });
  RunFor(200ms);
  fat.StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Freeze, 800);
  fat.StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Stun, 1500);
  RunUntil([this] { return _self->Model->Health < 100; });
  const auto strike = Body().State().Current(1);
  ASSERT_TRUE(strike != nullptr && strike->Shows("attack"));
  EXPECT_NEAR(strike->Time, fat.ViewDef().HitDelayRatio * strike->Duration(), 0.1f);
}

TEST_F(EnemyViewTest, StopsStrikingWhenItDies) {
  Enemy& fat = Add(Fat, 1.2f);
  RunUntil([&] { return fat.NamedTimers->IsInProgress(EnemyTimers::Hit); });
  RunFor(200ms);
  fat.StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Freeze, 3000);
  RunFor(200ms);
  ASSERT_TRUE(Plays(1, "attack") && View().Object().Find("Attack")->IsActive());
  Kill(fat);
  RunUntil([this] { return View().Model->State == EnemyState::Dying; });
  EXPECT_FALSE(Plays(1, "attack") || View().Object().Find("Attack")->IsActive());
  EXPECT_EQ(View().Object().Find("Body")->Get<Renderer>()->Properties.Dark, Color())
      << "it's still in the ice";
}

TEST_F(EnemyViewTest, StopsStrikingWhenTheBatThrowsItAndKillsIt) {
  Enemy& fat = Add(Fat, 1.2f);
  RunUntil([&] { return fat.NamedTimers->IsInProgress(EnemyTimers::Hit); });
  RunFor(200ms);
  fat.HitBy(OnServer().Profile, 1000, true);
  fat.HurtVisual(0, true);
  fat.ThrowingForce = Vector2{5, 0};
  fat.ThrowingDecelerationVelocity = 0.6f;
  RunUntil([this] { return View().Model->State == EnemyState::Throwing; });
  EXPECT_TRUE(Plays(1, "damage"));
  EXPECT_FALSE(View().Object().Find("Attack")->IsActive());
}

TEST_F(EnemyViewTest, ShowsHowFarItsExplosionHurts) {
  RunFor(7s);  // the player's shield ends
  Enemy& enemy = Add(Black, 1.1f);
  RunFor(300ms);
  Kill(enemy);
  Rect picture;
  RunUntil([&] {
    if (View().Object().IsActive()) picture = View().Object().Find("Body")->Get<Renderer>()->Bounds();
    return _self->Model->Health < 100;
  });
  EXPECT_TRUE(picture.Contains(_self->Place().FlatPosition())) << picture.ToString();
}

TEST_F(EnemyViewTest, IsShownOutsideOfWallsAndOtherEnemies) {
  constexpr Vector2 Left{-1.2f, 0};
  _match.Client.World.Container.Create<Wall>([&](Wall& it) { it.Position = Left, it.Radius = 0.7f; });
  for (int i = 0; i < 8; ++i) Add();
  RunFor(4s);
  std::set<float> places;
  for (const EnemyView* view : AllOnClient<EnemyView>()) {
    const Vector2 place = BodyPlace(*view).FlatPosition();
    EXPECT_GT(Mathf::Abs(Vector2::Distance(place, Left) - 0.7f), 0.1f);
    places.insert(place.x);
  }
  EXPECT_EQ(places.size(), 8u);
}

TEST_F(EnemyViewTest, BlinksOncePerHit) {
  Add();
  RunFor(1500ms);
  const auto hit = [this](bool isFromServer, int by) {
    View().Model->DamageReceived.Call({isFromServer, by});
    _match.RunFrame();
    const bool isWhite = IsWhite();
    RunFor(100ms);
    EXPECT_FALSE(IsWhite());
    return isWhite;
  };
  EXPECT_TRUE(hit(false, 1));
  EXPECT_TRUE(Plays(1, "damage"));
  EXPECT_FALSE(hit(true, 1));  // the client has already shown this hit
  RunFor(300ms);
  EXPECT_TRUE(hit(true, 2));
  EXPECT_FALSE(Plays(1, "damage"));  // not again within half a second
}

TEST_F(EnemyViewTest, FreezesAndBurns) {
  Enemy& enemy = Add(Black);
  RunFor(1500ms);
  enemy.StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Freeze, 500);
  OnServer().SpawnAt(enemy.Position + Vector2{0.7f, 0});
  RunFor(300ms);
  EXPECT_EQ(Body().State().TimeScale, 0);
  EXPECT_EQ(BodyPlace().LocalScale->x, -1) << "it turns in the ice";
  RunFor(500ms);
  EXPECT_EQ(Body().State().TimeScale, 1);

  enemy.StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::FlamethrowerBurning, 500);
  RunFor(300ms);
  EXPECT_NE(View().BurningEffect(), nullptr);
  Kill(enemy);
  RunFor(300ms);
  EXPECT_TRUE(Plays(2, "death"));
  RunFor(1s);
  EXPECT_TRUE(AllOnClient<ParticlesEffectView>().empty());
  EXPECT_TRUE(AllOnClient<EnemyExplosionView>().empty());
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
