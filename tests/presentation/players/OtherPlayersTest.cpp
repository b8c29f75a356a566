#include <gtest/gtest.h>

#include <cmath>
#include <map>
#include <utility>

#include "definitions/CommonSettings.h"
#include "definitions/fixtures/PlayableSet.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/effects/ExplosionView.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "support/LongRun.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// The other players are bots, who die and respawn elsewhere. Now and then, the network delays all messages
// about them.
TEST(OtherPlayers, MoveSmoothlyToTheirPositions) {
  int falls = 0;
  for (int round = 0; round < Times(1); ++round) {
    Stage stage;
    WatchedMatch match(stage);
    std::map<const PlayerView*, Vector2> seen;
    for (TimeSpan time{}; time < 30s; time += 16ms) {
      if (time % 12s == 8s) match.Online.Server.Domain.All<Player>().back()->Kill(nullptr);
      const TimeSpan intoPause = time % 5s;
      match.Client.Delay = 200ms + (intoPause < 800ms ? intoPause : TimeSpan());
      match.RunFrame();
      for (const PlayerView* view : match.Client.World.Domain.All<PlayerView>()) {
        if (view->IsCurrent()) continue;
        if (!view->Object().IsActive()) {
          falls += int(seen.erase(view));
          continue;
        }
        const Vector2 place = view->Place().FlatPosition();
        const Vector2 before = std::exchange(seen.try_emplace(view, place).first->second, place);
        EXPECT_LT(Vector2::Distance(before, place), 0.5f);
        const float behind = Vector2::Distance(view->Model->ServerPosition(), place);
        EXPECT_TRUE(intoPause < 2s || behind < 0.5f) << behind;
      }
    }
  }
  EXPECT_GT(falls, 0);
}

// Lets another player join, and plays for them.
class OtherPlayersTest : public testing::Test, protected QuietMatch {
 protected:
  OtherPlayersTest() { Settle(); }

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
    const SceneObject& body = *View().Object().Find("Body/Front");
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
  // The player also shoots, all the time.
  std::pair<Player&, Input&> AddWithHeatRay(float x) {
    const auto added = AddWithUltimate(items::HeatRay, x);
    added.second.IsManualAiming = true;
    return added;
  }
  const PlayerView& View() const { return *AllOnClient<PlayerView>().back(); }
};

TEST_F(OtherPlayersTest, ShowTheWeaponThatTheyHold) {
  const Player& other = AddWithHeatRay(1).first;
  for (const int ammo : {0, 10}) {  // they find ammunition before they change weapons
    other.GetUltimateWeapon()->Refill(ammo);
    RunFor(200ms);
  }
  EXPECT_EQ(View().Model->CurrentWeapon(), View().Model->GetUltimateWeapon());
}

// The other player shoots to the left, lets go, and clicks to the right. When the network falters, the click
// is over before anything of it arrives.
TEST_F(OtherPlayersTest, ShowLateShotsInTheirDirection) {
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
  EXPECT_EQ(View().Object().Find("Body")->Transform().LocalScale->x, 1);
}

// They aim anew only in each tick.
TEST_F(OtherPlayersTest, TurnTheirRaysGradually) {
  Input& controls = AddWithHeatRay(13).second;
  const auto angle = [this] {
    const WeaponShootEffect* ray = View().WeaponEffect();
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

TEST_F(OtherPlayersTest, RaiseDustWhereTheHammerHits) {
  Input& controls = AddWithUltimate(items::Hammer, 1).second;
  SceneObject& body = *View().Object().Find("Body");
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
TEST_F(OtherPlayersTest, ShowABlowAgainThatWasInterrupted) {
  Input& controls = AddWithUltimate(items::Hammer, 1).second;
  const BaseWeapon& hammer = *View().Model->GetUltimateWeapon();
  const auto strikes = [&] { return View().Object().Find("Body/Front")->Get<Figure>()->IsBusy(2); };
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

TEST_F(OtherPlayersTest, FinishTheirBlowsOutOfSight) {
  Input& controls = AddWithUltimate(items::Hammer, 13).second;
  controls.DirectionAxis = {1, 0};
  controls.IsManualAiming = true;
  RunFor(300ms);
  controls.IsManualAiming = false;
  const SceneObject& body = *View().Object().Find("Body/Front");
  ASSERT_TRUE(body.Get<Figure>()->IsBusy(2) && !body.Get<Renderer>()->IsVisible());
  RunFor(1s);
  EXPECT_FALSE(body.Get<Figure>()->IsBusy(2)) << "the blow is seen when the player comes into sight";
}

// A player who dies off the screen disappears at once, in the middle of what they did.
TEST_F(OtherPlayersTest, StartAnewAfterAnUnseenDeath) {
  const auto [other, controls] = AddWithHeatRay(13);
  controls.DirectionAxis = Vector2(1, 0);
  controls.WalkAxis = Vector2(0, 1);
  int walking = 0;
  const auto count = [&](const GameViewEventPlayerFootsteps& it) { walking += it.IsStart ? 1 : -1; };
  const Disposable listening = _stage.The<GameEventBus>().Subscribe<GameViewEventPlayerFootsteps>(count);
  RunFor(1s);
  ASSERT_NE(View().WeaponEffect(), nullptr);
  EXPECT_EQ(walking, 1);
  other.Kill(nullptr);
  RunFor(500ms);
  EXPECT_FALSE(View().Object().IsActive());
  EXPECT_EQ(walking, 0);
  other.SpawnAt(OnServer().ServerPosition() + Vector2{1, 0});
  RunFor(500ms);
  EXPECT_NE(View().WeaponEffect(), nullptr);
}

// The last shot and the death are reported at once.
TEST_F(OtherPlayersTest, KeepNoShotForTheNextLife) {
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

}  // namespace
}  // namespace kelpo
