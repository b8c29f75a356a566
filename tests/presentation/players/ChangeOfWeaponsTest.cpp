#include <fmt/format.h>
#include <gmock/gmock.h>

#include <string>
#include <utility>

#include "definitions/InitialInventoryDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/input/UserInput.h"
#include "engine/picture/Renderer.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/Figure.h"
#include "presentation/fixtures/QuietMatch.h"
#include "presentation/players/PlayerView.h"
#include "ui/events/GameEventBus.h"
#include "ui/events/GameViewEvents.h"

namespace kelpo {
namespace {

// A player who uses two weapons in quick succession, with mouse and keys.
class HastyPlayer : public QuietMatch {
 public:
  HastyPlayer(int standard, int ultimate)
      : QuietMatch([&](DefinitionsDto& it) {
          it.InitialInventoryDef->InitialSlots->WeaponStandard = standard;
          it.InitialInventoryDef->InitialSlots->WeaponUltimate = ultimate;
        }) {
    RunUntil([this] { return Side("Front").IsDressed(); });
  }

  // Since the last call of Hold:
  std::string Heard;     // the weapons whose shots were heard, without those that were cut short
  int Seen = 0;          // how many shots were seen
  bool HasShot = false;  // the figure has shot or struck

  // Takes a weapon, and waits until `sinceTick` after a tick. `delay`: of messages in each direction.
  void Hold(int weapon, TimeSpan sinceTick, TimeSpan delay) {
    _match.Client.Delay = delay;
    OnServer().GetUltimateWeapon()->Refill(100);
    RunFor(500ms);
    Controls().CurrentWeapon = weapon;
    RunFor(1s);
    const int tick = _match.Client.World.CurrentFrameId;
    RunUntil([&] { return _match.Client.World.CurrentFrameId != tick; });
    RunFor(sinceTick);
    Heard.clear();
    Seen = 0;
    HasShot = false;
  }

  // `changes`: takes the other weapon while the button is down.
  void Click(bool changes = false) {
    const Vector2 target{900, 360};
    _stage.The<UserInput>().SetTouch({UserInput::Mouse, TouchPhase::Began, target});
    Watch(16ms);
    _stage.The<UserInput>().SetKey("Q", changes);
    Watch(32ms);
    _stage.The<UserInput>().SetTouch({UserInput::Mouse, TouchPhase::Ended, target});
    _stage.The<UserInput>().SetKey("Q", false);
  }

  void Change() {
    _stage.The<UserInput>().SetKey("Q", true);
    Watch(48ms);
    _stage.The<UserInput>().SetKey("Q", false);
  }

  void Watch(TimeSpan time) {
    for (; time > TimeSpan::zero(); time -= 16ms) {
      _match.RunFrame();
      if (!std::exchange(_isShotSeen, IsShotSeen()) && _isShotSeen) ++Seen;
      HasShot |= IsShooting();
    }
  }

  // On the server; the player's game learns it later.
  void Freeze() {
    const auto players = AllOnServer<Player>();
    players.front()->StatusEffectHolder->ApplyStatusEffect(*players.back(), StatusEffectType::Freeze, 500);
  }

  const WeaponDef& Weapon(int index) const { return (*_self->Model->Profile->Weapons)[index]->WeaponDef(); }

 private:
  const Figure& Side(const char* name) const {
    return *_self->Object().Find(std::string("Body/") + name)->Get<Figure>();
  }

  bool IsShooting() const { return Side("Front").IsBusy(2) || Side("Back").IsBusy(2); }

  bool IsShotSeen() const {
    const bool isBlow = _self->Model->CurrentWeapon()->WeaponDef().SkeletonDescription->IsMelee;
    if (isBlow && IsShooting()) return true;
    for (const auto& scene : _stage.Scenes()) {
      for (const Renderer* it : scene->Root().AllBelow<Renderer>(true)) {
        const std::string path = it->Owner().Path();
        const auto is = [&](const char* name) { return path.find(name) != path.npos; };
        const bool isShot =
            is("BulletView") || is("BulletExplosionView") || is("GunEffect") || is("RayEffect");
        if (isShot && it->IsOn() && it->Bounds().width > 0) return true;
      }
    }
    return false;
  }

  bool _isShotSeen = false;
  const Disposable _listening = _stage.The<GameEventBus>().Subscribe<GameViewEventWeaponAttackLoop>(
      [this](const GameViewEventWeaponAttackLoop& it) {
        constexpr float Fire = 4;
        if (!(it.Transform == &_self->Object())) return;
        if (it.IsStart && it.Parameters.at("WeaponState") == Fire) Heard += it.Postfix;
        if (!it.IsStart && Heard.ends_with(it.Postfix)) Heard.resize(Heard.size() - it.Postfix.size());
      });
};

// With all weapons, two at a time.
TEST(ChangeOfWeapons, LetsPlayersSeeAndHearEachShot) {
  using namespace items;
  constexpr std::pair<int, int> Equipments[] = {
      {Shotgun, Minigun},  {Sprayer, Hammer},           {Bat, BubbleGun},
      {Crossbow, HeatRay}, {Boomerang, RocketLauncher}, {Pistol, FoamBlaster}};
  for (const auto& [standard, ultimate] : Equipments) {
    HastyPlayer player(standard, ultimate);
    for (const int weapon : {0, 1}) {
      for (const TimeSpan sinceTick : {0ms, 64ms}) {
        for (const TimeSpan delay : {0ms, 100ms}) {
          player.Hold(weapon, sinceTick, delay);
          player.Click();
          player.Change();
          player.Watch(1s);
          player.Change();
          player.Watch(1s);  // a blow that was put off lands now
          const WeaponDef& def = player.Weapon(weapon);
          SCOPED_TRACE(fmt::format("{} {} {}", def.Name, sinceTick / 1ms, delay / 1ms));
          const bool isInterrupted = def.HasDelayForAutoAim;  // the player was still aiming
          EXPECT_EQ(player.Heard, isInterrupted ? "" : def.Name + "_Attack");
          EXPECT_EQ(player.Seen, isInterrupted ? 0 : 1);
        }
      }
    }
  }
}

TEST(ChangeOfWeapons, ComesAfterTheShotOfAClick) {
  HastyPlayer player(items::Pistol, items::RocketLauncher);
  for (const int weapon : {0, 1}) {
    for (const TimeSpan sinceTick : {16ms, 48ms, 80ms}) {
      player.Hold(weapon, sinceTick, 0ms);
      player.Click(true);
      player.Watch(1s);
      EXPECT_EQ(player.Heard, player.Weapon(weapon).Name + "_Attack") << sinceTick / 1ms;

      player.Hold(weapon, sinceTick, 0ms);
      player.Click();
      player.Watch(96ms);
      player.Click(true);
      player.Watch(1s);
      EXPECT_EQ(player.Heard, player.Weapon(weapon).Name + "_Attack")
          << sinceTick / 1ms << ": a click during the pause isn't for the other weapon";
    }
  }
}

// The server reports shots late, and doesn't say with which weapon they were made.
TEST(ChangeOfWeapons, TellsWhichWeaponWasUsed) {
  HastyPlayer gunner(items::Pistol, items::RocketLauncher);
  gunner.Hold(1, 64ms, 100ms);
  gunner.Click();
  gunner.Change();
  gunner.Watch(1s);
  EXPECT_FALSE(gunner.HasShot) << "with the pistol in their hands";
  gunner.Hold(1, 64ms, 100ms);
  gunner.Click();
  gunner.Change();
  gunner.Click();
  gunner.Watch(1s);
  EXPECT_EQ(gunner.Heard, "Pistol_AttackRocketLauncher_Attack");

  HastyPlayer archer(items::Crossbow, items::RocketLauncher);
  archer.Hold(0, 64ms, 200ms);
  archer.Freeze();
  archer.Click();
  archer.Watch(1s);
  EXPECT_EQ(archer.Heard, "") << "frozen before the shot reached the server";
  archer.Change();
  archer.Click();
  archer.Watch(1s);
  EXPECT_EQ(archer.Heard, "RocketLauncher_Attack");
}

TEST(ChangeOfWeapons, PutsBlowsOff) {
  HastyPlayer player(items::Pistol, items::Hammer);
  for (const TimeSpan swing : {0ms, 300ms}) {
    player.Hold(1, 64ms, 100ms);
    player.Click();
    player.Watch(swing);
    player.Change();
    player.Change();
    player.Watch(1s);
    EXPECT_EQ(player.Heard, "Hammer_Attack") << swing / 1ms;
  }
}

}  // namespace
}  // namespace kelpo
