#include <fmt/format.h>
#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// Records the sounds of a player.
class PlayerSoundsTest : public testing::Test, protected QuietMatch {
 protected:
  PlayerSoundsTest() {
    Settle();
    auto& events = _stage.The<GameEventBus>();
    events
        .Subscribe<GameViewEventPlayerFootsteps>([this](const GameViewEventPlayerFootsteps& it) {
          if (IsHeard(it)) _heard += it.IsStart ? "walk " : "stand ";
        })
        .AddTo(_listening);
    events
        .Subscribe<GameViewEventWeaponAttackLoop>([this](const GameViewEventWeaponAttackLoop& it) {
          if (!IsHeard(it)) return;
          _heard += it.IsStart ? fmt::format("{}:{} ", it.Postfix, it.Parameters.at("WeaponState")) : "stop ";
        })
        .AddTo(_listening);
    events.Subscribe<GameViewEventPlayerLowHP>([this] { _heard += "low "; }).AddTo(_listening);
    const auto noteEffect = [this](const IGameEventIdPostfix& it) { _heard += it.Postfix + " "; };
    events.Subscribe<GameViewEventPlayerAffectActivate>(noteEffect).AddTo(_listening);
    events.Subscribe<GameViewEventPlayerAffectReaction>(noteEffect).AddTo(_listening);
    events.Subscribe<GameViewEventPlayerAffectDeactivate>(noteEffect).AddTo(_listening);
    events.Subscribe<GameViewEventPlayerAffectLoop>(noteEffect).AddTo(_listening);
  }

  const PlayerView* _player = _self;  // whose steps and shots are recorded
  std::string _heard;

 private:
  bool IsHeard(const IGameEventWithTransform& it) const { return it.Transform == &_player->Object(); }

  CompositeDisposable _listening;
};

TEST_F(PlayerSoundsTest, FollowWhatThePlayerDoes) {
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
  EXPECT_EQ(_heard, "walk Pistol_Attack:4 stand low ");

  _heard.clear();
  OnServer().GetUltimateWeapon()->Refill(10);
  RunFor(200ms);
  Controls().CurrentWeapon = 1;
  Controls().IsManualAiming = true;
  RunFor(800ms);
  Controls().IsManualAiming = false;
  RunFor(300ms);
  EXPECT_EQ(_heard, "Minigun_Attack:0 Minigun_Attack:2 Minigun_Attack:4 Minigun_Attack:1 ");

  _heard.clear();
  OnServer().GetUltimateWeapon()->Refill(1);
  RunFor(200ms);
  Controls().TappedInLastFrame = true;
  RunFor(1s);
  EXPECT_EQ(_heard, "Minigun_Attack:2 Minigun_Attack:4 Pistol_Attack:0 Minigun_Attack:1 ") << "last shot";
}

// The server reports shots late, also after the player has stopped shooting. An empty clip makes longer
// pauses.
TEST_F(PlayerSoundsTest, GoOnBetweenSlowShots) {
  UserProfileEntry account = NewAccount(9);
  account.InventorySlot->WeaponUltimate = items::BubbleGun;
  Player& other = _match.Online.Server.Join(account);
  other.SpawnAt(OnServer().ServerPosition() + Vector2{1, 0});
  other.GetUltimateWeapon()->Refill(10);
  other.Profile->Input->CurrentWeapon = 1;
  RunFor(1s);
  _player = AllOnClient<PlayerView>().back();
  for (const auto& [isHeld, pause] : {std::pair(false, 200ms), {true, 300ms}}) {
    _heard.clear();
    other.Profile->Input->IsManualAiming = isHeld;
    RunFor(200ms);
    for (int i = 0; i < 4; ++i) {
      _player->Model->WeaponUsed.Call({true, 0});
      RunFor(pause);
    }
    RunFor(300ms);
    EXPECT_EQ(_heard, "BubbleGun_Attack:4 BubbleGun_Attack:1 ") << isHeld;
  }
}

// The player holds the button.
TEST_F(PlayerSoundsTest, GoOnAfterAChangeOfWeapons) {
  OnServer().GetUltimateWeapon()->Refill(100);
  RunFor(200ms);
  Controls().CurrentWeapon = 1;
  Controls().IsManualAiming = true;
  RunFor(1s);
  Controls().CurrentWeapon = 0;
  RunFor(1s);
  EXPECT_THAT(_heard, testing::ContainsRegex("(Pistol_Attack:4 .*){3}"));
}

// Others' effects are heard when they begin and end, the local player's own ones all the time.
TEST_F(PlayerSoundsTest, TellOfStatusEffects) {
  for (Player* player : {AllOnServer<Player>().back(), &OnServer()}) {
    player->StatusEffectHolder->ApplyStatusEffect(*player, StatusEffectType::Ink, 300);
    RunFor(800ms);
    _heard += "| ";
  }
  EXPECT_EQ(_heard, "Ink_On Annoyed Ink_Off | Ink_On Annoyed Ink_Loop Ink_Off Ink_Loop | ");
}

}  // namespace
}  // namespace kelpo
