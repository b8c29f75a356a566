#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>

#include "definitions/InitialInventoryDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Camera.h"
#include "engine/picture/Painter.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/level/ActivityTracker.h"
#include "match/level/Arena.h"
#include "match/level/Obstacle.h"
#include "match/players/Input.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/MinimapIcon.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/AimView.h"
#include "presentation/players/PlayerView.h"
#include "presentation/players/PlayerViewInformer.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

class PlayerViewTest : public testing::Test, protected QuietMatch {
 protected:
  PlayerViewTest() { Settle(); }

  // Runs a frame, and returns how far the player's view moves in it.
  float Step() {
    const Vector2 before = _self->Place().FlatPosition();
    _match.RunFrame();
    return Vector2::Distance(before, _self->Place().FlatPosition());
  }

  float Side() { return _self->Object().Find("Body")->Transform().LocalScale->x; }  // 1: right, -1: left
  SkeletonAnimation& Body(const char* side) {
    return *_self->Object().Find(std::string("Body/") + side)->Get<SkeletonAnimation>();
  }

  TestLog _log;
};

TEST_F(PlayerViewTest, MovesAndStopsWithoutDelay) {
  Controls().WalkAxis = Vector2(0, 1);
  RunFor(1s);
  for (int i = 0; i < 7; ++i) {
    Step();
    EXPECT_GT(_self->Place().FlatPosition().y, _self->Model->CurrentStateToView()->Position->y - 0.02f)
        << "the view is behind the last tick";
  }
  for (const Vector2 way : {Vector2(1, 0), Vector2(-1, 0), Vector2(0.6f, 0.8f)}) {
    Controls().WalkAxis = way;
    for (int i = 0; i < 20; ++i) EXPECT_NEAR(Step(), 0.038f, 0.02f);
    EXPECT_GT(Vector2::Dot(_self->Model->PlayerMoveDirection, way), 0);
    Controls().WalkAxis = Vector2(0, 0);
    for (int i = 0; i < 60; ++i) EXPECT_LT(Step(), 0.005f);
    EXPECT_LT(Vector2::Distance(_self->Place().FlatPosition(), OnServer().ServerPosition()), 0.05f);
  }
}

TEST_F(PlayerViewTest, RunsOnFastScreens) {
  Controls().WalkAxis = Vector2(1, 0);
  RunFor(300ms);
  for (int i = 0; i < 100; ++i) {
    _match.RunFrame(2ms);
    EXPECT_TRUE(Body("Front").State().Current(0)->Shows("run"));
  }
}

// Each tick moves bots only a little along an obstacle, and their view nearly stops before the next one.
TEST_F(PlayerViewTest, RunsOnAlongAnObstacle) {
  _match.Online.Server.Add<Obstacle>([](Obstacle& hedge) {
    hedge.ObstacleDefId = 1;
    hedge.Scale = {1, 1};
    hedge.Position = Vector2(0, 2);
  });
  Player& bot = _match.Online.Server.Join(9);
  bot.SpawnAt({-1.5f, 0.8f});
  RunFor(500ms);
  int starts = 0;
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventPlayerFootsteps>(
      [&](const GameViewEventPlayerFootsteps& it) { starts += it.IsStart; });
  for (int tick = 0; tick < 30; ++tick) {  // does what BotEntity does
    bot.Profile->Input->WalkAxisToSend = Vector2(0.7f, 0.7f);
    bot.SharedUpdate(UpdateSide::Server);
    bot.Profile->Input->SharedUpdate(UpdateSide::Client);
    bot.SharedUpdate(UpdateSide::Client);
    RunFor(100ms);
  }
  EXPECT_EQ(starts, 1);
}

// In a corner, players who aim to the side run forwards and backwards in turn.
TEST_F(PlayerViewTest, StaysOutsideOfObstaclesWhileAimingToTheSide) {
  for (const Vector2 place : {Vector2(0, 2), Vector2(3.5f, 1)}) {
    _match.Online.Server.Add<Obstacle>([&](Obstacle& hedge) {
      hedge.ObstacleDefId = 1;
      hedge.Scale = {1, 1};
      hedge.Position = place;
    });
  }
  OnServer().SpawnAt({0.5f, 0});
  Controls().WalkAxis = Vector2(0, 1);
  Controls().DirectionAxis = Vector2(1, -0.1f);
  Controls().IsManualAiming = true;
  RunFor(3s);
  for (int i = 0; i < 60; ++i) {
    _match.RunFrame();
    EXPECT_LT(Vector2::Distance(_self->Place().FlatPosition(), OnServer().ServerPosition()), 0.1f);
  }
}

TEST_F(PlayerViewTest, FacesItsDirection) {
  const struct {
    Vector2 First, Then;
  } ways[] = {{{0.7071f, 0.7071f}, {0.707f, 0.7071f}}, {{1, 0}, {0, -1}}, {{1, 0}, {-0.1f, -0.9f}}};
  for (const auto& [first, then] : ways) {
    Controls().WalkAxis = first;
    RunFor(300ms);
    Controls().WalkAxis = then;
    for (int i = 0; i < 40; ++i) {
      _match.RunFrame();
      EXPECT_TRUE(_self->Object().Find("Body/Front")->IsActive());
      EXPECT_EQ(Side(), 1);
    }
  }
}

// A short click is over before its shot is made.
TEST_F(PlayerViewTest, ShootsAtItsTargetWhileWalkingAway) {
  const struct {
    Vector2 Way;
    const char *Side, *Animation;
  } shots[] = {{{-1, 0}, "Front", "range_shoot"},
               {{0, 1}, "Back", "range_shoot"},
               {{0, -1}, "Front", "range_shoot_bottom"}};
  Controls().WalkAxis = Vector2(1, 0);
  for (const auto& [way, side, animation] : shots) {
    RunFor(1s);
    EXPECT_EQ(Side(), 1);
    Controls().TapDirection = way;
    Controls().TappedInLastFrame = true;
    RunUntil([this] { return Controls().ShootWasMade(); });
    EXPECT_EQ(Side(), way.x < 0 ? -1 : 1);
    EXPECT_TRUE(_self->Object().Find(std::string("Body/") + side)->IsActive());
    EXPECT_TRUE(Body(side).State().Current(2)->Shows(animation)) << animation;
  }
}

// The target of a click is known only in the next tick, and the server reports the shots of these weapons
// later still.
void ClickBehind(int weapon, const char* animation) {
  const ChangedPlayableSet set([weapon](DefinitionsDto& it) {
    it.InitialInventoryDef->InitialSlots->WeaponStandard = weapon;
    it.InitialInventoryDef->InitialSlots->WeaponUltimate = items::HeatRay;
  });
  Stage stage;
  WatchedMatch match(stage, 1, true);
  match.Client.Delay = 100ms;
  match.Run(4800ms);  // until the match has begun
  match.Online.Server.Domain.Get<Player>()->GetUltimateWeapon()->Refill(100);
  match.Run(480ms);
  const PlayerView& self = *match.Client.World.Domain.Get<AimView>()->PlayerView;
  Input& controls = *self.Model->Profile->Input;
  controls.WalkAxis = Vector2(1, 0);
  const auto click = [&](int slot) {
    controls.CurrentWeapon = slot;
    match.Run(640ms);
    controls.TapDirection = Vector2(-1, 0);
    controls.TappedInLastFrame = true;
  };
  int rays = 0, shots = 0;
  click(1);
  for (int i = 0; i < 40; ++i) {
    match.RunFrame();
    if (self.WeaponEffect == nullptr) continue;
    const float angle = self.WeaponEffect->Object().Children().front()->Transform().LocalAngles->z;
    EXPECT_NEAR(Mathf::Abs(angle), 180, 1);
    ++rays;
  }
  click(0);
  SceneObject& body = *self.Object().Find("Body");
  for (int i = 0; i < 60; ++i) {
    match.RunFrame();
    const auto shot = body.Find("Front")->Get<SkeletonAnimation>()->State().Current(2);
    if (shot == nullptr || !shot->Shows(animation)) continue;
    EXPECT_EQ(body.Transform().LocalScale->x, -1) << animation;
    ++shots;
  }
  EXPECT_GT(rays, 0);
  EXPECT_GT(shots, 0);
}

TEST(PlayerView, ShowsShotsOnlyWhereTheyPoint) {
  ClickBehind(items::Crossbow, "range_push");
  ClickBehind(items::Boomerang, "range_throw");
}

TEST_F(PlayerViewTest, DoesNotTurnWhileItCannotAct) {
  const auto turns = [&] {
    int count = 0;
    for (int i = 0; i < 60; ++i) {
      const float before = Side();
      _match.RunFrame();
      count += Side() != before;
    }
    return count;
  };
  const auto clickBehind = [this] {
    Controls().WalkAxis = Vector2(1, 0);
    RunFor(1s);
    Controls().TapDirection = Vector2(-1, 0);
    Controls().TappedInLastFrame = true;
    RunFor(200ms);
  };
  clickBehind();
  OnServer().StatusEffectHolder->ApplyStatusEffect(*AllOnServer<Player>().back(), StatusEffectType::Freeze,
                                                   2000);
  RunFor(100ms);
  EXPECT_EQ(turns(), 0) << "in the ice";
  RunFor(2s);
  clickBehind();
  OnServer().Kill(nullptr);
  EXPECT_EQ(turns(), 0) << "while it falls";
}

// At the borders between two of the figure's directions, and at a right angle to its way.
TEST_F(PlayerViewTest, IsCalmWhileTheAimTrembles) {
  OnServer().SpawnAt({-6, 0});
  Controls().WalkAxis = Vector2(1, 0);
  Controls().IsManualAiming = true;
  for (const float angle : {-70, -20, 20, 45, 90}) {
    std::set<std::string> looks;
    for (int i = 0; i < 60; ++i) {
      const float now = (angle + (i % 2 == 0 ? 2.0f : -2.0f)) * Mathf::Deg2Rad;
      Controls().DirectionAxis = Vector2(Mathf::Cos(now), Mathf::Sin(now));
      _match.RunFrame();
      const char* side = _self->Object().Find("Body/Back")->IsActive() ? "Back" : "Front";
      if (i > 20) looks.insert(side + Body(side).State().Current(0)->Clip->Name);
    }
    EXPECT_THAT(looks, testing::SizeIs(1)) << "at " << angle << " degrees";
  }
}

TEST_F(PlayerViewTest, KeepsItsAimBetweenClicks) {
  auto& input = _stage.The<UserInput>();
  const Vector2 behind{300, 360};
  input.SetMouse(behind);
  input.SetKey("D", true);
  RunFor(500ms);
  float last = Side();
  int turns = 0;
  const auto watch = [&](int frames) {
    for (int i = 0; i < frames; ++i) _match.RunFrame(), turns += std::exchange(last, Side()) != Side();
  };
  for (int i = 0; i < 8; ++i) {
    input.SetTouch({UserInput::Mouse, TouchPhase::Began, behind});
    watch(5);
    input.SetTouch({UserInput::Mouse, TouchPhase::Ended, behind});
    watch(20);
  }
  EXPECT_EQ(Side(), -1);
  EXPECT_EQ(turns, 1);
  watch(40);
  EXPECT_EQ(Side(), 1) << "it doesn't turn back to its way";
}

TEST_F(PlayerViewTest, KeepsItsAimWhileTheClipFills) {
  Player& another = _match.Online.Server.Join(5);
  OnlineMatch::Client& client = _match.Online.Join(5);
  _match.Online.SendState(client);
  RunFor(1s);
  OnServer().SpawnAt({0, 0});
  another.SpawnAt({0, 1});
  AllOnServer<Arena>().front()->CreateEnemy({1, 1}, 1, {-1, 0}).Health = 100000;
  RunFor(1s);
  for (Input* controls : {&Controls(), client.CopyOf(another).Profile->Input()}) {
    controls->IsAutoAimHeld = true;
    controls->WalkAxis = Vector2(0.6f, 0);  // away from the enemy
  }
  RunFor(2s);
  std::map<int, float> last{{1, -1}, {5, -1}};  // by player: 1 is the client's own one
  std::map<int, int> turns;
  for (int i = 0; i < 120; ++i) {
    _match.RunFrame();
    for (const PlayerView* view : AllOnClient<PlayerView>()) {
      const int id = view->Model->NetPlayerOwner();
      const float side = view->Object().Find("Body")->Transform().LocalScale->x;
      if (last.contains(id)) turns[id] += std::exchange(last[id], side) != side;
    }
  }
  EXPECT_THAT(turns, testing::ElementsAre(testing::Pair(1, 0), testing::Pair(5, 0)));
}

TEST_F(PlayerViewTest, StopsAtTheServersPositionWhenFrozen) {
  _match.Client.Delay = 200ms;
  Controls().WalkAxis = Vector2(1, 0);
  RunFor(1s);
  OnServer().StatusEffectHolder->ApplyStatusEffect(*AllOnServer<Player>().back(), StatusEffectType::Freeze,
                                                   3000);
  RunFor(2500ms);
  EXPECT_LT(Vector2::Distance(_self->Place().FlatPosition(), OnServer().ServerPosition()), 0.05f);
}

TEST_F(PlayerViewTest, StaysWhereItRespawnsWhenFrozenThere) {
  OnServer().Kill(nullptr);
  RunUntil([this] { return !OnServer().IsDead; });
  OnServer().StatusEffectHolder->ApplyStatusEffect(*AllOnServer<Player>().back(), StatusEffectType::Freeze,
                                                   3000);
  RunFor(2500ms);
  EXPECT_LT(Vector2::Distance(_self->Place().FlatPosition(), OnServer().ServerPosition()), 0.05f);
}

// Another player's client may send any weapon index.
TEST_F(PlayerViewTest, ToleratesAnUnknownWeapon) {
  AllOnServer<Player>().back()->Profile->Input->CurrentWeapon = 99;
  RunFor(500ms);
  EXPECT_EQ(AllOnClient<Player>().back()->CurrentWeapon(), nullptr);
}

TEST_F(PlayerViewTest, IsShownWithoutASecondWeapon) {
  UserProfileEntry account = NewAccount(9);
  account.InventorySlot->WeaponUltimate = 0;
  _match.Online.Server.Join(account);
  RunFor(500ms);
  EXPECT_EQ(AllOnClient<Player>().size(), 5u);
  EXPECT_EQ(AllOnClient<PlayerView>().size(), 5u);
}

// Servers may define a skin without a portrait, and equipment without some of its pictures.
TEST_F(PlayerViewTest, IsShownWithoutSomePictures) {
  const ChangedPlayableSet set([](DefinitionsDto& it) {
    it.SkinDefs[1].Name = "Stranger";
    for (WeaponDef& weapon : it.WeaponDefs) weapon.SkeletonDescription->FrontRangeSide = std::nullopt;
    for (BackPackDef& bag : it.BackPackDefs) bag.SkeletonDescription->BackAttachment = std::nullopt;
  });
  UserProfileEntry account = NewAccount(9);
  account.InventorySlot->Skin = BaseDataFacade::Instance().ToDto().SkinDefs[1].Id;
  _match.Online.Server.Join(account);
  RunFor(500ms);
  EXPECT_EQ(AllOnClient<PlayerView>().size(), 5u);
}

TEST_F(PlayerViewTest, HasAnIconThatIsOnlySeenOnTheMinimap) {
  const SceneObject& icon = AddMinimapIcon(*_self, nullptr, 1, 0);
  EXPECT_EQ(_stage.The<Painter>().MainCamera()->Mask & 1 << icon.Layer(), 0);

  Controls().WalkAxis = Vector2(1, 0);
  RunFor(1s);
  const auto marksThePlayer = [&](const auto& it) {
    return it->Layer() == icon.Layer() && it->Transform().FlatPosition() == _self->Place().FlatPosition();
  };
  EXPECT_TRUE(std::ranges::any_of(icon.Scene().Root().Children(), marksThePlayer));
}

TEST_F(PlayerViewTest, DiesWhereItIsSeen) {
  Controls().WalkAxis = Vector2(1, 0);
  RunFor(1s);
  OnServer().Kill(nullptr);
  for (int i = 0; i < 30; ++i) EXPECT_LT(Step(), 0.06f);
  EXPECT_FALSE(_self->IsEnabled);
}

TEST_F(PlayerViewTest, IsHiddenFromDeathToRespawn) {
  OnServer().Kill(nullptr);
  RunUntil([this] { return !_self->IsEnabled; });
  RunFor(100ms);
  EXPECT_TRUE(Body("Front").State().Current(2)->Shows("die"));
  EXPECT_TRUE(_self->Object().IsActive());
  RunFor(1s);
  EXPECT_FALSE(_self->Object().IsActive());
  AllOnClient<ActivityTracker>().front()->ScoreChanged.Call(
      {.NetId = _self->Model->Profile->NetId, .Value = 3});
  RunUntil([this] {
    EXPECT_EQ(_self->PlayerViewInformer->Object().IsActive(), _self->IsEnabled())
        << "the name isn't shown with the player";
    return _self->IsEnabled();
  });
  EXPECT_TRUE(_self->Object().IsActive());
  EXPECT_LT(Vector2::Distance(_self->Place().FlatPosition(), OnServer().ServerPosition()), 0.05f);
  RunFor(32ms);
  EXPECT_THAT(_self->PlayerViewInformer->Object().AllBelow<PlayerInformerMessagesView>(), testing::IsEmpty());
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(PlayerViewTest, ShowsSimultaneousPointsOneByOne) {
  const auto seen = [this] {
    const auto messages = _self->PlayerViewInformer->Object().AllBelow<PlayerInformerMessagesView>();
    return std::ranges::count_if(messages, [](const auto* it) { return it->Text->Properties.Light.a > 0; });
  };
  for (int i = 0; i < 3; ++i)
    AllOnClient<ActivityTracker>().front()->ScoreChanged.Call(
        {.NetId = _self->Model->Profile->NetId, .Value = 14});
  RunFor(200ms);
  EXPECT_EQ(seen(), 1) << "the messages overlap";
  const Transform& first =
      _self->PlayerViewInformer->Object().AllBelow<PlayerInformerMessagesView>().at(0)->Owner().Transform();
  const float before = first.LocalPosition->y;
  RunFor(100ms);
  EXPECT_GT(first.LocalPosition->y, before) << "it doesn't rise";
  RunFor(200ms);
  EXPECT_EQ(seen(), 2);
}

TEST_F(PlayerViewTest, ShowsStatusEffects) {
  const auto blots = [this] {
    const Skeleton& front = Body("Front").Skeleton();
    return front.Shown(front.Data().FindSlot("spare_2")) != nullptr;
  };
  OnServer().StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Ink, 500);
  RunFor(300ms);
  EXPECT_TRUE(blots());
  OnServer().StatusEffectHolder->ApplyStatusEffect(OnServer(), StatusEffectType::Freeze, 1000);
  RunFor(700ms);
  EXPECT_FALSE(blots());
  EXPECT_EQ(Body("Front").State().TimeScale, 0);
  EXPECT_GT(_self->Object().Find("Body/Front")->Get<Renderer>()->Properties.Dark.b, 0.5f);
  RunFor(500ms);
  EXPECT_EQ(Body("Front").State().TimeScale, 1);
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

}  // namespace
}  // namespace kelpo
