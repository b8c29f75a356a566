#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>

#include "definitions/CommonSettings.h"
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
#include "presentation/effects/ExplosionView.h"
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
  PlayerViewTest() {
    RunUntil([this] { return Body("Front").HasData(); });
    RunFor(1s);  // the player has just spawned, and the camera is still moving there
  }

  // Runs a frame, and returns how far the player's view moves in it.
  float Step() {
    const Vector2 before = _self->Place().FlatPosition();
    _match.RunFrame();
    return Vector2::Distance(before, _self->Place().FlatPosition());
  }

  // Adds a player with this weapon, `x` to the right of the local one. Returns them on the server, and their
  // controls.
  std::pair<Player&, Input&> Add(int InventorySlotEntry::* slot, int weapon, float x) {
    UserProfileEntry account = NewAccount(9);
    (*account.InventorySlot).*slot = weapon;
    Player& other = _match.Online.Server.Join(account);
    OnlineMatch::Client& client = _match.Online.Join(9);
    _match.Online.SendState(client);
    RunFor(300ms);
    other.SpawnAt(OnServer().ServerPosition() + Vector2{x, 0});
    RunFor(300ms);
    const SceneObject& body = *AllOnClient<PlayerView>().back()->Object().Find("Body/Front");
    RunUntil([&] { return body.Get<SkeletonAnimation>()->HasData(); });
    return {other, *client.CopyOf(other).Profile->Input};
  }
  // The same, with an ultimate weapon in the hands.
  std::pair<Player&, Input&> AddWithUltimate(int weapon, float x) {
    const auto added = Add(&InventorySlotEntry::WeaponUltimate, weapon, x);
    added.first.GetUltimateWeapon()->Refill(100);
    RunFor(300ms);
    added.second.CurrentWeapon = 1;
    return added;
  }
  std::pair<Player&, Input&> AddWithHeatRay(float x) {
    const auto added = AddWithUltimate(items::HeatRay, x);
    added.second.IsManualAiming = true;
    return added;
  }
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
      EXPECT_EQ(_self->Object().Find("Body")->Transform().LocalScale->x, 1);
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
    EXPECT_EQ(_self->Object().Find("Body")->Transform().LocalScale->x, 1);
    Controls().TapDirection = way;
    Controls().TappedInLastFrame = true;
    RunUntil([this] { return Controls().ShootWasMade(); });
    EXPECT_EQ(_self->Object().Find("Body")->Transform().LocalScale->x, way.x < 0 ? -1 : 1);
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

// The other player shoots to the left, lets go, and clicks to the right. When the network falters, the click
// is over before anything of it arrives.
TEST_F(PlayerViewTest, ShowsLateShotsInTheirDirection) {
  Input& controls = Add(&InventorySlotEntry::WeaponStandard, items::Crossbow, 1).second;
  controls.DirectionAxis = Vector2(-1, 0);
  controls.IsManualAiming = true;
  RunFor(600ms);
  controls.IsManualAiming = false;
  RunFor(100ms);
  _match.Client.IsHanging = true;
  controls.TapDirection = Vector2(1, 0);
  controls.TappedInLastFrame = true;
  RunFor(300ms);
  _match.Client.IsHanging = false;
  RunFor(100ms);
  const auto bolts = AllOnClient<BulletExplosionView>();
  ASSERT_FALSE(bolts.empty());
  EXPECT_NEAR(bolts.back()->Place().LocalAngles->z, 0, 1);
  EXPECT_EQ(AllOnClient<PlayerView>().back()->Object().Find("Body")->Transform().LocalScale->x, 1);
}

TEST_F(PlayerViewTest, DoesNotTurnWhileItCannotAct) {
  const auto side = [this] { return _self->Object().Find("Body")->Transform().LocalScale->x; };
  const auto turns = [&] {
    int count = 0;
    for (int i = 0; i < 60; ++i) {
      const float before = side();
      _match.RunFrame();
      count += side() != before;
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
  const auto side = [this] { return _self->Object().Find("Body")->Transform().LocalScale->x; };
  float last = side();
  int turns = 0;
  const auto watch = [&](int frames) {
    for (int i = 0; i < frames; ++i) _match.RunFrame(), turns += std::exchange(last, side()) != side();
  };
  for (int i = 0; i < 8; ++i) {
    input.SetTouch({UserInput::Mouse, TouchPhase::Began, behind});
    watch(5);
    input.SetTouch({UserInput::Mouse, TouchPhase::Ended, behind});
    watch(20);
  }
  EXPECT_EQ(side(), -1);
  EXPECT_EQ(turns, 1);
  watch(40);
  EXPECT_EQ(side(), 1) << "it doesn't turn back to its way";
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

// Others' effects are heard when they begin and end, the local player's own ones all the time.
TEST_F(PlayerViewTest, PublishesTheSoundsOfStatusEffects) {
  std::string heard;
  CompositeDisposable listening;
  auto& events = _stage.The<GameEventBus>();
  const auto note = [&](const IGameEventIdPostfix& it) { heard += it.Postfix + " "; };
  events.Subscribe<GameViewEventPlayerAffectActivate>(note).AddTo(listening);
  events.Subscribe<GameViewEventPlayerAffectReaction>(note).AddTo(listening);
  events.Subscribe<GameViewEventPlayerAffectDeactivate>(note).AddTo(listening);
  events.Subscribe<GameViewEventPlayerAffectLoop>(note).AddTo(listening);
  for (Player* player : {AllOnServer<Player>().back(), &OnServer()}) {
    player->StatusEffectHolder->ApplyStatusEffect(*player, StatusEffectType::Ink, 300);
    RunFor(800ms);
    heard += "| ";
  }
  EXPECT_EQ(heard, "Ink_On Annoyed Ink_Off | Ink_On Annoyed Ink_Loop Ink_Off Ink_Loop | ");
}

// A player who dies off the screen disappears at once, in the middle of what they did.
TEST_F(PlayerViewTest, StartsAnewAfterAnUnseenDeath) {
  const auto [other, controls] = AddWithHeatRay(13);
  controls.DirectionAxis = Vector2(1, 0);
  controls.WalkAxis = Vector2(0, 1);
  int walking = 0;
  const auto count = [&](const GameViewEventPlayerFootsteps& it) { walking += it.IsStart ? 1 : -1; };
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventPlayerFootsteps>(count);
  RunFor(1s);
  const PlayerView& view = *AllOnClient<PlayerView>().back();
  ASSERT_NE(view.WeaponEffect(), nullptr);
  EXPECT_EQ(walking, 1);
  other.Kill(nullptr);
  RunFor(500ms);
  EXPECT_FALSE(view.Object().IsActive());
  EXPECT_EQ(walking, 0);
  other.SpawnAt(OnServer().ServerPosition() + Vector2{1, 0});
  RunFor(500ms);
  EXPECT_NE(view.WeaponEffect(), nullptr);
}

TEST_F(PlayerViewTest, ShowsTheWeaponThatOthersHold) {
  const Player& other = AddWithHeatRay(1).first;
  const PlayerView& view = *AllOnClient<PlayerView>().back();
  for (const int ammo : {0, 10}) {  // they find ammunition before they change weapons
    other.GetUltimateWeapon()->Refill(ammo);
    RunFor(200ms);
  }
  EXPECT_EQ(view.Model->CurrentWeapon(), view.Model->GetUltimateWeapon());
}

// They aim anew only in each tick.
TEST_F(PlayerViewTest, TurnsTheRaysOfOthersGradually) {
  Input& controls = AddWithHeatRay(13).second;
  const auto angle = [this] {
    const WeaponShootEffect* ray = AllOnClient<PlayerView>().back()->WeaponEffect();
    return ray == nullptr ? NAN : ray->Object().Children().front()->Transform().LocalAngles->z;
  };
  controls.DirectionAxis = Vector2(0, -1);
  RunFor(500ms);
  EXPECT_NEAR(angle(), -90, 0.1f);
  controls.DirectionAxis = Vector2(1, 0);
  bool isSeenTurning = false;
  for (int frame = 0; frame < 30; ++frame) {
    RunFor(16ms);
    isSeenTurning |= angle() > -80 && angle() < -10;
  }
  EXPECT_TRUE(isSeenTurning);
  EXPECT_NEAR(angle(), 0, 0.1f);
}

TEST_F(PlayerViewTest, RaisesDustWhereTheHammerHits) {
  Input& controls = AddWithUltimate(items::Hammer, 1).second;
  SceneObject& body = *AllOnClient<PlayerView>().back()->Object().Find("Body");
  const float ahead = BaseDataFacade::Instance().CommonSettings->HammerWeapon->DistanceToCenter;
  for (const Vector2 way : {Vector2(1, 0), {-0.8f, 0.6f}, {0.6f, 0.8f}, {-0.6f, 0.8f}, {-0.6f, -0.8f}}) {
    controls.DirectionAxis = way;
    controls.IsManualAiming = true;
    RunFor(500ms);
    const char* side = body.Find("Back")->IsActive() ? "Back" : "Front";
    const Vector2 dust = body.Find(side)->Get<SkeletonAnimation>()->Skeleton().Bone("shock").Origin;
    const Vector2 place{dust.x * body.Transform().LocalScale->x, dust.y};
    EXPECT_LT(Vector2::Distance(place, way * ahead), 0.02f) << way.ToString() << " " << place.ToString();
    controls.IsManualAiming = false;
    RunFor(1s);
  }
}

// A change of weapons only puts a blow off.
TEST_F(PlayerViewTest, ShowsABlowAgainThatWasInterrupted) {
  Input& controls = AddWithUltimate(items::Hammer, 1).second;
  const PlayerView& view = *AllOnClient<PlayerView>().back();
  const BaseWeapon& hammer = *view.Model->GetUltimateWeapon();
  const auto strikes = [&] { return view.Object().Find("Body/Front")->Get<Figure>()->IsBusy(2); };
  controls.DirectionAxis = {1, 0};
  controls.IsManualAiming = true;
  RunUntil(strikes);
  controls.IsManualAiming = false;
  controls.CurrentWeapon = 0;
  RunFor(250ms);
  EXPECT_FALSE(strikes()) << "with the other weapon";
  RunFor(2s);
  ASSERT_TRUE(hammer.IsPerformingLongAttack());
  controls.CurrentWeapon = 1;
  RunUntil([&] { return !hammer.IsPerformingLongAttack(); });
  EXPECT_TRUE(strikes());
}

TEST_F(PlayerViewTest, FinishesItsBlowsOutOfSight) {
  Input& controls = AddWithUltimate(items::Hammer, 13).second;
  controls.DirectionAxis = {1, 0};
  controls.IsManualAiming = true;
  RunFor(300ms);
  controls.IsManualAiming = false;
  const SceneObject& body = *AllOnClient<PlayerView>().back()->Object().Find("Body/Front");
  ASSERT_TRUE(body.Get<Figure>()->IsBusy(2) && !body.Get<Renderer>()->IsVisible());
  RunFor(1s);
  EXPECT_FALSE(body.Get<Figure>()->IsBusy(2)) << "the blow is seen when the player comes into sight";
}

// The last shot and the death are reported at once.
TEST_F(PlayerViewTest, KeepsNoShotForTheNextLife) {
  Player& other = Add(&InventorySlotEntry::WeaponStandard, items::Crossbow, 13).first;
  other.WeaponUsed.Call({true, 9});
  other.Kill(nullptr);
  RunFor(500ms);
  int heard = 0;
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventWeaponAttackLoop>(
      [&](const GameViewEventWeaponAttackLoop& it) { heard += it.IsStart; });
  other.SpawnAt(OnServer().ServerPosition());
  RunFor(1s);
  EXPECT_EQ(heard, 0);
}

// The server reports shots late, also after the player has stopped shooting. An empty clip makes longer
// pauses.
TEST_F(PlayerViewTest, SoundsOnBetweenSlowShots) {
  UserProfileEntry account = NewAccount(9);
  account.InventorySlot->WeaponUltimate = items::BubbleGun;
  Player& other = _match.Online.Server.Join(account);
  other.SpawnAt(OnServer().ServerPosition() + Vector2{1, 0});
  other.GetUltimateWeapon()->Refill(10);
  other.Profile->Input->CurrentWeapon = 1;
  RunFor(1s);
  std::string heard;
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventWeaponAttackLoop>(
      [&](const GameViewEventWeaponAttackLoop& it) {
        heard += fmt::format("{}:{} ", it.Postfix, it.Parameters.at("WeaponState"));
      });
  for (const auto& [isHeld, pause] : {std::pair(false, 200ms), {true, 300ms}}) {
    heard.clear();
    other.Profile->Input->IsManualAiming = isHeld;
    RunFor(200ms);
    for (int i = 0; i < 4; ++i) {
      AllOnClient<PlayerView>().back()->Model->WeaponUsed.Call({true, 0});
      RunFor(pause);
    }
    RunFor(300ms);
    EXPECT_EQ(heard, "BubbleGun_Attack:4 BubbleGun_Attack:1 ") << isHeld;
  }
}

// The player holds the button.
TEST_F(PlayerViewTest, SoundsOnAfterAChangeOfWeapons) {
  int pistol = 0;
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventWeaponAttackLoop>(
      [&](const GameViewEventWeaponAttackLoop& it) {
        pistol += it.Postfix == "Pistol_Attack" && it.IsStart && it.Parameters.at("WeaponState") == 4;
      });
  OnServer().GetUltimateWeapon()->Refill(100);
  RunFor(200ms);
  Controls().CurrentWeapon = 1;
  Controls().IsManualAiming = true;
  RunFor(1s);
  Controls().CurrentWeapon = 0;
  RunFor(1s);
  EXPECT_GE(pistol, 3);
}

TEST_F(PlayerViewTest, PublishesItsSounds) {
  std::string heard;
  CompositeDisposable listening;
  auto& events = _stage.The<GameEventBus>();
  const auto isOwn = [&](const IGameEventWithTransform& it) { return it.Transform == &_self->Object(); };
  events
      .Subscribe<GameViewEventWeaponAttackLoop>([&](const GameViewEventWeaponAttackLoop& it) {
        if (!isOwn(it)) return;
        heard += it.IsStart ? fmt::format("{}:{} ", it.Postfix, it.Parameters.at("WeaponState")) : "stop ";
      })
      .AddTo(listening);
  events
      .Subscribe<GameViewEventPlayerFootsteps>([&](const GameViewEventPlayerFootsteps& it) {
        if (isOwn(it)) heard += it.IsStart ? "walk " : "stand ";
      })
      .AddTo(listening);
  events.Subscribe<GameViewEventPlayerLowHP>([&] { heard += "low "; }).AddTo(listening);
  Controls().WalkAxis = Vector2(1, 0);
  RunFor(100ms);
  Controls().TappedInLastFrame = true;
  RunFor(300ms);
  Controls().WalkAxis = Vector2(0, 0);
  RunFor(1s);
  OnServer().Health = 10;
  RunFor(200ms);
  OnServer().Health = 5;
  RunFor(200ms);
  EXPECT_EQ(heard, "walk Pistol_Attack:4 stand low ");

  heard.clear();
  OnServer().GetUltimateWeapon()->Refill(10);
  RunFor(200ms);
  Controls().CurrentWeapon = 1;
  Controls().IsManualAiming = true;
  RunFor(800ms);
  Controls().IsManualAiming = false;
  RunFor(300ms);
  EXPECT_EQ(heard, "Minigun_Attack:0 Minigun_Attack:2 Minigun_Attack:4 Minigun_Attack:1 ");

  heard.clear();
  OnServer().GetUltimateWeapon()->Refill(1);
  RunFor(200ms);
  Controls().TappedInLastFrame = true;
  RunFor(1s);
  EXPECT_EQ(heard, "Minigun_Attack:2 Minigun_Attack:4 Pistol_Attack:0 Minigun_Attack:1 ") << "last shot";
}

}  // namespace
}  // namespace kelpo
