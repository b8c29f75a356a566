#include <gmock/gmock.h>

#include "match/level/Arena.h"
#include "match/perks/Magnet.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "presentation/effects/MagnetView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "presentation/things/PickupView.h"
#include "support/TestLog.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

class PickupViewTest : public testing::Test, protected QuietMatch {
 protected:
  ~PickupViewTest() override { EXPECT_THAT(_log.Complaints(), testing::IsEmpty()); }

  Pickup& Drop(float distance) {
    AllOnServer<Arena>().front()->CreateKelposAt(OnServer().ServerPosition() + Vector2{distance, 0}, 1);
    for (Pickup* pickup : AllOnServer<Pickup>()) {
      if (!pickup->IsDead) return *pickup;
    }
    throw std::runtime_error("No pickup was dropped.");
  }
  template <typename TView>
  std::vector<TView*> Shown() const {
    std::vector<TView*> views = AllOnClient<TView>();
    std::erase_if(views, [](const TView* view) { return !view->Object().IsActive(); });
    return views;
  }

  TestLog _log;
  std::string _heard;
  const Disposable _listening = _stage.The<GameEventBus>().Subscribe<GameViewEventPlayerPickup>(
      [this](const GameViewEventPlayerPickup& it) { _heard += it.Postfix + " "; });
};

TEST_F(PickupViewTest, DropsAndFliesToThePlayer) {
  for (int life = 1; life <= 2; ++life) {
    Pickup& kelpo = Drop(4);
    RunUntil([this] { return !Shown<PickupView>().empty(); });
    const PickupView& view = *Shown<PickupView>().front();
    const Transform& body = view.Object().Find("Body")->Transform();
    EXPECT_GT(body.LocalPosition->y, 0.5f);
    RunFor(200ms);
    EXPECT_EQ(body.LocalPosition->y, 0);
    EXPECT_EQ(view.Place().FlatPosition(), view.Model->Position());
    EXPECT_LT(Vector2::Distance(view.Place().FlatPosition(), kelpo.Position), 0.01f);

    ASSERT_TRUE(OnServer().PickUp(kelpo));
    kelpo.Die();
    RunUntil([this] { return Shown<PickupView>().empty(); });
    ASSERT_EQ(Shown<PickupEffectView>().size(), 1u);
    const Transform& flight = Shown<PickupEffectView>().front()->Place();
    RunFor(100ms);
    EXPECT_GT(flight.Owner().Find("Body")->Transform().LocalPosition->y, 1) << "it doesn't jump";
    RunFor(50ms);
    EXPECT_LT(Vector2::Distance(flight.FlatPosition(), _self->Place().FlatPosition()), 3);
    RunFor(500ms);
    EXPECT_TRUE(Shown<PickupEffectView>().empty());
  }
  EXPECT_EQ(_heard, "Kelpo Kelpo ");
  EXPECT_EQ(AllOnClient<PickupEffectView>().size(), 1u);
}

TEST_F(PickupViewTest, FliesEvenIfItIsTakenAtOnce) {
  for (const TimeSpan rest : {TimeSpan(300ms), TimeSpan()}) {
    Pickup& kelpo = Drop(1.5f);
    RunFor(rest);
    ASSERT_TRUE(OnServer().PickUp(kelpo));
    kelpo.Die();
    RunUntil([this] { return !Shown<PickupEffectView>().empty(); });
    const Vector2 flight = Shown<PickupEffectView>().front()->Place().FlatPosition();
    EXPECT_LT(Vector2::Distance(flight, _self->Place().FlatPosition()), 2);
    RunFor(1s);
  }
}

// An item that stays behind its player falls through the ground.
TEST_F(PickupViewTest, ReachesAPlayerWhoRunsAway) {
  Pickup& kelpo = Drop(-1.4f);
  RunFor(300ms);
  Controls().WalkAxis = Vector2::Right;
  ASSERT_TRUE(OnServer().PickUp(kelpo));
  kelpo.Die();
  RunUntil([this] { return !Shown<PickupEffectView>().empty(); });
  RunFor(300ms);
  EXPECT_TRUE(Shown<PickupEffectView>().empty());
}

// The figure is shown only some moments later.
TEST_F(PickupViewTest, FliesToWhereThePlayerHasJustRespawned) {
  OnServer().Kill(nullptr);
  RunFor(1s);
  OnServer().SpawnAt(OnServer().ServerPosition() + Vector2{6, 4});
  Pickup& kelpo = Drop(1);
  ASSERT_TRUE(OnServer().PickUp(kelpo));
  kelpo.Die();
  RunUntil([this] { return !Shown<PickupEffectView>().empty(); });
  const Vector2 flight = Shown<PickupEffectView>().front()->Place().FlatPosition();
  EXPECT_LT(Vector2::Distance(flight, OnServer().ServerPosition()), 2);
}

TEST_F(PickupViewTest, DoesNotFollowAPlayerWhoRespawnsFarAway) {
  Pickup& kelpo = Drop(4);
  RunFor(300ms);
  ASSERT_TRUE(OnServer().PickUp(kelpo));
  kelpo.Die();
  OnServer().Kill(nullptr);
  RunUntil([this] { return !Shown<PickupEffectView>().empty(); });
  OnServer().SpawnAt(OnServer().ServerPosition() + Vector2{15, 0});
  RunFor(200ms);
  EXPECT_TRUE(Shown<PickupEffectView>().empty());
}

TEST_F(PickupViewTest, IsAttractedByAMagnet) {
  Drop(3);
  _match.Online.Server.Add<Magnet>([this](Magnet& it) {
    it.Duration = 2000;
    it.Radius = 4;
    it.Position = OnServer().ServerPosition();
    it.OwnerPlayer = &OnServer();
  });
  RunFor(300ms);
  ASSERT_EQ(AllOnClient<MagnetView>().size(), 1u);
  SceneObject& circle = *AllOnClient<MagnetView>().front()->Object().Find("part_circle");
  EXPECT_EQ(circle.Get<ParticleSystem>()->StartSize->x, 8);
  EXPECT_GT(circle.Find("part_clouds")->Get<ParticleSystem>()->Radius, 3);
  const Transform& kelpo = Shown<PickupView>().front()->Place();
  const float distance = Vector2::Distance(kelpo.FlatPosition(), _self->Place().FlatPosition());
  RunFor(200ms);
  EXPECT_LT(Vector2::Distance(kelpo.FlatPosition(), _self->Place().FlatPosition()), distance - 0.3f);
  RunFor(1800ms);
  EXPECT_EQ(OnServer().Kelpos, 1);
  EXPECT_TRUE(Shown<PickupView>().empty());
  EXPECT_TRUE(AllOnClient<MagnetView>().empty());
  EXPECT_TRUE(AllOnClient<PickupEffectView>().empty());
  EXPECT_EQ(_heard, "");
}

}  // namespace
}  // namespace kelpo
