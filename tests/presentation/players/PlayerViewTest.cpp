#include <fmt/format.h>
#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Input.h"
#include "match/players/PlayerState.h"
#include "match/players/Profile.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// A player whom nothing disturbs, as he sees himself.
class PlayerViewTest : public testing::Test {
 protected:
  PlayerViewTest() {
    RunUntil([this] {
      for (PlayerView* view : _match.Guest.World.Domain.All<PlayerView>()) {
        if (view->IsCurrent()) _view = view;
      }
      return _view != nullptr && _view->IsEnabled && Body("Front").HasData();
    });
  }

  void RunUntil(const std::function<bool()>& isReached) {
    for (int i = 0; i < 2000 && !isReached(); ++i) _match.RunFrame();
    EXPECT_TRUE(isReached());
  }
  void Run(TimeSpan time) {
    for (; time > TimeSpan::zero(); time -= 16ms) _match.RunFrame();
  }
  // How far he is seen to go in a frame.
  float Step() {
    const Vector2 before = _view->Place().FlatPosition();
    _match.RunFrame();
    return Vector2::Distance(before, _view->Place().FlatPosition());
  }

  Player& There() { return *_match.Online.Server.Domain.Get<Player>(); }
  Input& Controls() { return *_view->Model->Profile->Input; }
  SkeletonAnimation& Body(const char* side) {
    return *_view->Object().Find(std::string("Body/") + side)->Get<SkeletonAnimation>();
  }

  TestLog _log;
  const ChangedPlayableSet _set{(TestMatch::Prepare(), [](DefinitionsDto& it) {
    for (LevelDef& level : it.LevelDefs) level.Objects.clear();
    for (EnemySettings& enemies : it.EnemySettingsDefs) enemies.MaxEnemies = 0;
  })};
  Stage _stage;
  WatchedMatch _match{_stage, 1, true};
  PlayerView* _view = nullptr;
};

TEST_F(PlayerViewTest, GoesAndStopsWithinTheFrame) {
  Controls().WalkAxis = Vector2(0, 1);
  Run(200ms);
  for (const Vector2 way : {Vector2(1, 0), Vector2(-1, 0), Vector2(0.6f, 0.8f)}) {
    Controls().WalkAxis = way;
    for (int i = 0; i < 20; ++i) EXPECT_NEAR(Step(), 0.038f, 0.02f);
    EXPECT_GT(Vector2::Dot(_view->Model->PlayerMoveDirection, way), 0);
    Controls().WalkAxis = Vector2(0, 0);
    for (int i = 0; i < 60; ++i) EXPECT_LT(Step(), 0.005f);
    EXPECT_LT(Vector2::Distance(_view->Place().FlatPosition(), There().ServerPosition()), 0.05f);
  }
}

TEST_F(PlayerViewTest, FallsAndComesBack) {
  There().Kill(nullptr);
  RunUntil([this] { return !_view->IsEnabled; });
  Run(100ms);
  EXPECT_TRUE(Body("Front").State().Current(2)->Shows("die"));
  EXPECT_TRUE(_view->Object().IsActive());
  Run(1s);
  EXPECT_FALSE(_view->Object().IsActive());
  RunUntil([this] { return _view->IsEnabled(); });
  EXPECT_TRUE(_view->Object().IsActive());
  EXPECT_LT(Vector2::Distance(_view->Place().FlatPosition(), There().ServerPosition()), 0.05f);
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(PlayerViewTest, ShowsWhatOthersDidToHim) {
  const auto blots = [this] {
    const Skeleton& front = Body("Front").Skeleton();
    return front.Shown(front.Data().FindSlot("spare_2")) != nullptr;
  };
  There().StatusEffectHolder->ApplyStatusEffect(There(), StatusEffectType::Ink, 500);
  Run(300ms);
  EXPECT_TRUE(blots());
  There().StatusEffectHolder->ApplyStatusEffect(There(), StatusEffectType::Freeze, 800);
  Run(700ms);
  EXPECT_FALSE(blots());
  EXPECT_EQ(Body("Front").State().TimeScale, 0);
  EXPECT_GT(_view->Object().Find("Body/Front")->Get<Renderer>()->Properties.Dark.b, 0.5f);
  Run(500ms);
  EXPECT_EQ(Body("Front").State().TimeScale, 1);
  EXPECT_THAT(_log.Complaints(), testing::IsEmpty());
}

TEST_F(PlayerViewTest, IsHeard) {
  std::string heard;
  CompositeDisposable listening;
  auto& events = _stage.The<GameEventBus>();
  const auto isHis = [&](const IGameEventWithTransform& it) { return it.Transform == &_view->Object(); };
  events
      .Subscribe<GameViewEventWeaponAttackLoop>([&](const GameViewEventWeaponAttackLoop& it) {
        if (!isHis(it)) return;
        heard += it.IsStart ? fmt::format("{}:{} ", it.Postfix, it.Parameters.at("WeaponState")) : "stop ";
      })
      .AddTo(listening);
  events
      .Subscribe<GameViewEventPlayerFootsteps>([&](const GameViewEventPlayerFootsteps& it) {
        if (isHis(it)) heard += it.IsStart ? "walk " : "stand ";
      })
      .AddTo(listening);
  events.Subscribe<GameViewEventPlayerLowHP>([&] { heard += "low "; }).AddTo(listening);
  Controls().WalkAxis = Vector2(1, 0);
  Controls().TappedInLastFrame = true;
  Run(400ms);
  Controls().WalkAxis = Vector2(0, 0);
  Run(1s);
  There().Health = 10;
  Run(200ms);
  There().Health = 5;
  Run(200ms);
  EXPECT_EQ(heard, "walk Pistol_Attack:4 stand low ");
}

}  // namespace
}  // namespace kelpo
