#include <fmt/format.h>
#include <gmock/gmock.h>

#include "definitions/BaseDataFacade.h"
#include "definitions/InitialInventoryDef.h"
#include "definitions/TrapDef.h"
#include "definitions/fixtures/PlayableSet.h"
#include "engine/input/UserInput.h"
#include "engine/widgets/Canvas.h"
#include "engine/widgets/Label.h"
#include "foundation/Vector2Extention.h"
#include "match/effects/StatusEffectBase.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/FatEnemy.h"
#include "match/level/ActivityTracker.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Trap.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "presentation/MatchListener.h"
#include "presentation/fixtures/WatchedMatch.h"
#include "presentation/hud/MainHUDAntiCoreProxy.h"
#include "presentation/players/AimView.h"
#include "support/LongRun.h"
#include "support/TestLog.h"
#include "ui/fixtures/Finger.h"

namespace kelpo {
namespace {

// A match in which the test plays with keys, mouse and fingers on the HUD.
class HudTest : public testing::Test {
 protected:
  HudTest() {
    const auto& world = _match.Client.World.Domain;
    while (world.Get<Player>()->IsDead) Run(100ms);
    for (Player* player : world.All<Player>()) {
      if (player->Profile->IsCurrent()) _player = player;
    }
  }

  void TearDown() override { EXPECT_THAT(_log.Complaints(), testing::IsEmpty()); }

  void Run(TimeSpan time, TimeSpan frame = 50ms) {
    for (; time > TimeSpan::zero(); time -= frame) {
      const Input& input = *OnServer().Profile->Input;
      const int tick = input.FrameIdx;
      _match.RunFrame(frame);
      if (input.FrameIdx != tick && input.ShootWasMade) _shots.push_back(input.DirectionAxis);
    }
  }
  void Hold(const char* key, bool isHeld = true) { _input.SetKey(key, isHeld); }

  Player& OnServer() const { return *_match.Online.Server.Domain.Get<Player>(); }
  MatchHud& Hud() const { return *_match.Client.World.Domain.Get<MainHUDAntiCoreProxy>()->Hud; }

  SceneObject& Find(const char* name) {
    for (const auto& scene : _stage.Scenes()) {
      if (SceneObject* found = scene->Root().FindBelow(name)) return *found;
    }
    throw std::runtime_error(name);
  }
  void Touch(const char* name, TouchPhase phase, Vector2 away = {}) {
    SceneObject& object = Find(name);
    const auto& canvas = *Find("MainHUD").Get<Canvas>();
    _input.SetTouch({1, phase, canvas.ToScreen(object.Transform().FlatPosition() + away)});
    Run(50ms);
  }
  void Tap(const char* name) {
    Touch(name, TouchPhase::Began);
    Touch(name, TouchPhase::Ended);
    Run(100ms);
  }

  // Clicks at a point this far away from the player's body. The button is held for `time`.
  void Click(Vector2 away, TimeSpan time, TimeSpan frame = 50ms) {
    constexpr Vector2 Body{640, 420};
    _input.SetMouse(Body + away);
    _input.SetTouch({UserInput::Mouse, TouchPhase::Began, Body + away});
    Run(time, frame);
    _input.SetTouch({UserInput::Mouse, TouchPhase::Ended, Body + away});
  }
  void GiveAmmo() {
    (*OnServer().Profile->Weapons)[1]->Refill(200);
    Run(2s);  // until the camera has reached the player
  }
  // Nobody kills or freezes the player in the next seconds.
  void KeepAlive() {
    for (Player* player : _match.Online.Server.Domain.All<Player>()) {
      player->Health = player->MaxHealth();
      for (PerkBase* perk : *player->Profile->Perks) perk->Reload();
    }
  }

  const TestLog _log;
  Stage _stage;
  WatchedMatch _match{_stage, 1, true};
  UserInput& _input = _stage.The<UserInput>();
  Player* _player = nullptr;
  std::vector<Vector2> _shots;  // the directions of all shots that the player has made on the server
};

// Keys that are still held work again after the respawn.
TEST_F(HudTest, ReleasesControlsOnDeath) {
  const Input& input = *_player->Profile->Input;
  Hold("W"), Hold("Space");
  Run(300ms);
  EXPECT_TRUE(input.IsAutoAimHeld);
  EXPECT_EQ(input.WalkAxis(), Vector2(0, 1));
  OnServer().Kill(nullptr);
  Run(300ms);
  EXPECT_TRUE(_player->IsDead);
  EXPECT_FALSE(input.IsAutoAimHeld);
  EXPECT_EQ(input.WalkAxis(), Vector2(0, 0));
  Hold("Space", false);
  while (_player->IsDead) Run(100ms);
  Run(300ms);
  EXPECT_FALSE(input.IsAutoAimHeld);
  EXPECT_EQ(input.WalkAxis(), Vector2(0, 1));
}

// Players put their thumbs down during the countdown, and leave them there until the respawn.
TEST_F(HudTest, FollowsThumbsThatAreThereBeforeTheSticks) {
  const Input& input = *_player->Profile->Input;
  Hud().ChangeHUDPartsVisibility(MainHudPartsEnum::AttackStick, false);
  Run(100ms);
  Touch("AttackStick", TouchPhase::Began);
  EXPECT_FALSE(input.IsAutoAimHeld);
  Hud().ChangeHUDPartsVisibility(MainHudPartsEnum::AttackStick, true);
  Run(100ms);
  EXPECT_TRUE(input.IsAutoAimHeld);

  OnServer().Kill(nullptr);
  Run(300ms);
  EXPECT_FALSE(input.IsAutoAimHeld);
  while (_player->IsDead) Run(100ms);
  Run(300ms);
  EXPECT_TRUE(input.IsAutoAimHeld);
}

// The HUD is hidden while the player is dead.
TEST_F(HudTest, ShowsDeadPlayersTheirKiller) {
  const Finger eyes(_stage, [](TimeSpan) {});
  std::vector<bool> reports;  // true: died, false: respawned
  const Disposable listening =
      Hud().OnCurrentPlayerDie.Subscribe([&](bool isDead) { reports.push_back(isDead); });
  EXPECT_EQ(eyes.FindOrNull("Killer"), nullptr);
  OnServer().Kill(nullptr);
  Run(300ms);
  EXPECT_EQ(eyes.FindOrNull("Timer"), nullptr);
  EXPECT_EQ(eyes.Find("Victim").Get<Label>()->Text(), "Player 1");
  while (_player->IsDead) Run(100ms);
  EXPECT_NE(eyes.FindOrNull("Timer"), nullptr);
  EXPECT_THAT(reports, testing::ElementsAre(true, false));
}

TEST_F(HudTest, ShowsStatusEffectsWhileTheyLast) {
  const auto suffer = [&](StatusEffectType effect) {
    Player& other = *_match.Online.Server.Domain.All<Player>()[1];
    OnServer().StatusEffectHolder->ApplyStatusEffect(other, effect, 1000);
    Run(500ms);
  };
  suffer(StatusEffectType::Ink);
  EXPECT_TRUE(Hud().IsInkVisible);
  EXPECT_TRUE(Hud().IsEnableInput);
  Run(1s);
  EXPECT_FALSE(Hud().IsInkVisible);

  suffer(StatusEffectType::Freeze);
  EXPECT_FALSE(Hud().IsEnableInput);
  Run(1s);
  EXPECT_TRUE(Hud().IsEnableInput);
}

TEST_F(HudTest, AimsWhereTheMousePoints) {
  const Input& input = *_player->Profile->Input;
  Run(2s);                        // until the camera has reached the player
  const Vector2 right{800, 420};  // to the right of the player, at the height of their body
  _input.SetMouse(right);
  _input.SetTouch({UserInput::Mouse, TouchPhase::Began, right});
  Run(100ms);
  EXPECT_TRUE(input.IsManualAiming);
  EXPECT_LT(Vector2::Distance(input.DirectionAxis, {1, 0}), 0.01f);
  Run(500ms);
  SceneObject& cone = *_match.Client.World.Domain.Get<AimView>()->Object().Find("Cone");
  EXPECT_TRUE(cone.IsActive());
  EXPECT_GT(cone.Find("Fill")->Get<MeshRenderer>()->Color->a, 0.1f);
  _input.SetTouch({UserInput::Mouse, TouchPhase::Ended, right});
  Run(100ms);
  EXPECT_FALSE(input.IsManualAiming);
  EXPECT_FALSE(cone.IsActive());

  Click({-160, 0}, 100ms);
  EXPECT_TRUE(cone.IsActive());
  const float angle = cone.Transform().LocalAngles->z;
  EXPECT_GT(Mathf::Abs(angle), 170) << "players see the cone of a quick click only for moments";
}

// Players with a mouse walk with keys, and zombies also come from the corner where the stick is drawn.
TEST_F(HudTest, ShootsWhereTheMousePointsOnTheMovementStick) {
  const Input& input = *_player->Profile->Input;
  Run(2s);  // until the camera has reached the player
  constexpr Vector2 Middle{147, 147};
  const Vector2 pixel =
      Find("MainHUD").Get<Canvas>()->ToScreen(Find("MovementStick").Transform().FlatPosition() + Middle);
  _input.SetMouse(pixel);
  _input.SetTouch({UserInput::Mouse, TouchPhase::Began, pixel});
  Run(100ms);
  EXPECT_TRUE(input.IsManualAiming);
  EXPECT_LT(input.DirectionAxis->x, -0.5f);
  EXPECT_EQ(input.WalkAxis(), Vector2());
  Touch("MovementStick", TouchPhase::Began, Middle + Vector2{50, 0});  // PCs can have a touch screen, too
  Run(100ms);
  EXPECT_GT(input.WalkAxis->x, 0);
}

TEST_F(HudTest, AimsWhereTheFirstTouchPullsTheStick) {
  Touch("AttackStick", TouchPhase::Began, {-80, 0});
  Run(100ms);
  EXPECT_TRUE(_player->Profile->Input->IsManualAiming);
  EXPECT_EQ(_player->Profile->Input->DirectionAxis(), Vector2(-1, 0));
}

// A click or a tap can be shorter than a tick of the match, and even than a frame. The minigun takes aim for
// 0.3 s before it shoots; with other weapons, a tap lasts 0.2 s at most.
TEST_F(HudTest, ShootsOnceHoweverShortThePress) {
  GiveAmmo();
  for (const int weapon : {0, 1}) {
    for (const bool isMouse : {false, true}) {
      for (TimeSpan time = 0ms; time <= (weapon == 0 ? 200ms : 400ms); time += 50ms) {
        // Some presses begin with a tick, some between two.
        for (const TimeSpan rest : {1000ms, 1050ms}) {
          SCOPED_TRACE(fmt::format("weapon {}, {}, {} ms", weapon, isMouse ? "mouse" : "key", time / 1ms));
          KeepAlive();
          _shots.clear();
          if (isMouse) {
            Click({-160, 0}, time);
          } else {
            Hold("Space"), Run(time), Hold("Space", false);
          }
          Run(rest);
          ASSERT_EQ(_shots.size(), 1);
          EXPECT_TRUE(!isMouse || _shots[0].x < -0.9f) << _shots[0].ToString();
        }
      }
    }
    for (const Vector2 before : {Vector2{-160, 0}, Vector2{160, 0}}) {
      SCOPED_TRACE(fmt::format("weapon {}, held after clicks at {}", weapon, before.ToString()));
      KeepAlive();
      _shots.clear();
      for (int i = 0; i < 12; ++i) Click(before, 50ms), Run(50ms);  // they empty the pistol
      Click({-160, 0}, 1s);
      Run(1s);
      ASSERT_GT(_shots.size(), 3);
      EXPECT_LT(_shots.back().x, -0.9f);
    }
    Tap("WeaponSwitching");
  }
}

// A player who owns only this weapon.
struct HudWithWeapon final : private ChangedPlayableSet, public HudTest {
  explicit HudWithWeapon(const WeaponDef& weapon)
      : ChangedPlayableSet([&](DefinitionsDto& it) {
          InitialSlots& slots = *it.InitialInventoryDef->InitialSlots;
          slots.WeaponStandard = weapon.IsUltimate ? 0 : weapon.Id;
          slots.WeaponUltimate = weapon.IsUltimate ? weapon.Id : 0;
        }) {}
  void TestBody() override {}

  // Clicks in eight directions, and returns the clicks without a shot there. In each of four rounds, the
  // clicks have other lengths.
  std::vector<std::string> FindLostClicks(int round) {
    Run(2s);  // until the camera has reached the player
    std::vector<std::string> lost;
    for (int click = 0; click < 8; ++click) {
      const TimeSpan time = std::array{16ms, 50ms, 100ms, 150ms}.at(std::size_t(click + round) % 4);
      const Vector2 direction = Vector2Extention::DegreeToVector2(45 * float(click));
      KeepAlive();
      (*OnServer().Profile->Weapons)[0]->Refill(20);
      _shots.clear();
      Click(direction * 160, time, time > 16ms ? 50ms : 16ms);
      Run(1700ms);  // until the clip is full
      const auto isThere = [&](Vector2 shot) { return Vector2::Dot(shot, direction) > 0.9f; };
      if (_shots.empty() || !std::ranges::all_of(_shots, isThere))
        lost.push_back(fmt::format("{} ms to {}", time / 1ms, direction.ToString()));
    }
    return lost;
  }
};

TEST(Hud, ShootsWhereAClickPointsWithEachWeapon) {
  for (int round = 0; round < Times(1); ++round) {
    for (const WeaponDef& weapon : PlayableSet().WeaponDefs)
      EXPECT_THAT(HudWithWeapon(weapon).FindLostClicks(round), testing::IsEmpty()) << weapon.Name;
  }
}

// The pistol pauses for 0.3 s after each shot. Without these clicks, players who click faster would get fewer
// shots than those who hold the button.
TEST_F(HudTest, ShootsAfterThePauseWhenClickedDuringIt) {
  GiveAmmo();
  const auto shotsOf = [&](const std::function<void()>& play) {
    KeepAlive();
    Run(3s);  // until the clip is full
    _shots.clear();
    play();
    Run(2s);
    return _shots.size();
  };
  const Vector2 left{-160, 0}, right{160, 0};
  EXPECT_EQ(shotsOf([&] { Click(left, 50ms), Run(100ms), Click(right, 50ms); }), 2);
  EXPECT_GT(_shots.back().x, 0.9f);
  EXPECT_EQ(shotsOf([&] {
              for (int i = 0; i < 3; ++i) Click(left, 50ms), Run(50ms);
            }),
            2)
      << "however often they click during the pause";
  EXPECT_EQ(shotsOf([&] { Click(left, 150ms); }), 1) << "the shot is made before the release";
  EXPECT_EQ(shotsOf([&] { Click(left, 50ms), Run(100ms), Click(left, 50ms), Tap("WeaponSwitching"); }), 1)
      << "not with another weapon";
  Tap("WeaponSwitching");
  EXPECT_EQ(shotsOf([&] {
              Click(left, 50ms), Run(100ms), Click(left, 50ms), Run(50ms);
              OnServer().Kill(nullptr);
              while (!_player->IsDead) Run(50ms);
              while (_player->IsDead) Run(50ms);
            }),
            1)
      << "not in another life";
}

// In the tutorial, the stick appears while the player may already hold the mouse button.
TEST_F(HudTest, AimsWithAMouseButtonThatWasHeldBefore) {
  Hud().ChangeHUDPartsVisibility(MainHudPartsEnum::AttackStick, false);
  Run(100ms);
  _input.SetMouse({800, 420});
  _input.SetTouch({UserInput::Mouse, TouchPhase::Began, {800, 420}});
  Run(100ms);
  EXPECT_FALSE(_player->Profile->Input->IsManualAiming);
  Hud().ChangeHUDPartsVisibility(MainHudPartsEnum::AttackStick, true);
  Run(100ms);
  EXPECT_TRUE(_player->Profile->Input->IsManualAiming);
}

TEST_F(HudTest, ChangesWeaponsAndCastsPerksByTaps) {
  const Input& input = *_player->Profile->Input;
  Tap("WeaponSwitching");
  EXPECT_EQ(input.CurrentWeapon, 0);  // the other weapon is empty
  EXPECT_EQ(Hud().Weapons[0]->AmmoCount, -1) << "the pistol's ammunition is unlimited";
  (*OnServer().Profile->Weapons)[1]->Refill(40);
  Run(200ms);
  Tap("WeaponSwitching");
  EXPECT_EQ(input.CurrentWeapon, 1);
  EXPECT_EQ(Find("WeaponAmmo").FindBelow("Text")->Get<Label>()->Text(), "40");

  Tap("WeaponSwitching");
  Hud().SwitchWeaponAvailability = false;
  for (int tap = 0; tap < 2; ++tap) {
    Tap("WeaponSwitching");
    EXPECT_EQ(input.CurrentWeapon, 1) << "players may take the other weapon, but not put it away again";
  }

  for (PerkBase* perk : *OnServer().Profile->Perks) perk->SetCooldown(10'000, true);
  Run(200ms);
  const Vector2 before = _player->Position;
  Touch("Perk1", TouchPhase::Began, {0, 0});
  Touch("Perk1", TouchPhase::Moved, {500, 0});
  EXPECT_EQ(input.CurrentActivePerk, 0);
  Touch("Perk1", TouchPhase::Ended, {500, 0});
  Run(200ms);
  EXPECT_EQ(input.CurrentActivePerk, -1);
  EXPECT_TRUE((*OnServer().Profile->Perks)[0]->IsReloading());
  EXPECT_EQ(OnServer().CurrentPerkTarget, before + Vector2((*OnServer().Profile->Perks)[0]->Distance(), 0));

  Run(1s);                      // until the player has thrown it
  Hold("2"), Hold("2", false);  // in one frame
  Run(300ms);
  EXPECT_TRUE((*OnServer().Profile->Perks)[1]->IsReloading());
}

// Players who keep shooting don't lose another rocket first.
TEST_F(HudTest, ChangesWeaponsAtOnceWhileTheButtonIsHeld) {
  GiveAmmo();
  for (const TimeSpan time : {1000ms, 1020ms, 1040ms, 1060ms, 1080ms}) {
    KeepAlive();
    Hold("Space"), Run(time, 20ms);
    Hold("Q"), Run(40ms, 20ms);
    EXPECT_EQ(_player->Profile->Input->CurrentWeapon, Hud().CurrentWeaponIndex()) << time / 1ms;
    Hold("Space", false), Hold("Q", false), Run(1s);
  }
}

TEST_F(HudTest, ShowsTheCauseOfDeath) {
  const auto& world = _match.Client.World.Domain;
  Trap puddle;
  puddle.TrapDefId = BaseDataFacade::Instance().TrapDefs.First("FirePuddle").Id;
  FatEnemy fat;
  Enemy enemy;
  Wall wall;
  BaitStatusEffect bait;
  std::string icons;
  const Disposable watching = Hud().OnPlayerDie.Subscribe([&](const HudDeathReason& death) {
    EXPECT_EQ(death.VictimName, "Player 1");
    icons += death.KillerName + " " + death.KillerPerkIconName + death.DeathReasonIconName + ", ";
  });
  for (Entity* reason : std::initializer_list<Entity*>{&enemy, &fat, &puddle, &wall, &bait}) {
    Profile* const killer = reason == &bait ? world.All<Profile>()[1] : nullptr;
    world.Get<ActivityTracker>()->PlayerDead.Call({_player->Profile, killer, reason});
  }
  EXPECT_EQ(icons,
            "TXT_ZOMBIE_NAME Icons-dead_by_zombie, TXT_ZOMBIE_NAME Icons-dead_by_electric, "
            "TXT_ZOMBIE_NAME Icons-dead_by_fire, TXT_ZOMBIE_NAME Perks-Wall_assistIcons-dead_by_trap, "
            "Player 2 Perks-Bait_assistIcons-dead_by_trap, ");
}

// With equal scores, those who joined first are ahead. The state that a returning player gets mentions the
// one who threw the ink before the others.
TEST_F(HudTest, RanksPlayersAsBeforeWhenTheyReturn) {
  const std::vector<Player*> players = _match.Online.Server.Domain.All<Player>();
  players.front()->StatusEffectHolder->ApplyStatusEffect(*players.back(), StatusEffectType::Ink, 1000);
  OnlineMatch::Client game(1);
  _match.Online.SendState(game);
  game.World.Container.AddResolver<RoomIdentity>([this](const Entity*) { return &_match.Room; });
  game.World.Container.AddResolver<UIManager>([this](const Entity*) { return &_match.Screens.Manager; });
  const auto& proxy = game.World.Container.Create<MainHUDAntiCoreProxy>(
      [&](MainHUDAntiCoreProxy& it) { it.Model = &game.CopyOf(*players.front()); });
  std::vector<std::string> names;
  for (const auto& player : proxy.Hud->Players) names.push_back(player->Name);
  EXPECT_THAT(names, testing::ElementsAre("Player 1", "Player 2", "Player 3", "Player 4"));
}

// A server may remove the player's profile during the match; the HUD must still close then.
TEST(MatchHud, ClosesWithoutAProfile) {
  const TestLog log;
  Stage stage;
  WatchedMatch match(stage, 1, true);
  const auto& proxy = *match.Client.World.Domain.Get<MainHUDAntiCoreProxy>();
  proxy.Model->Profile = nullptr;
  proxy.Hud->Clear();
  EXPECT_THAT(log.Complaints(), testing::Each(testing::HasSubstr("Object reference not set")));
}

TEST(MatchListener, ReportsStateAndCountdown) {
  TestMatch world;
  RegisterHudProxies();
  auto& match = world.Add<Match>([](Match& it) { it.LocationId = 1; });
  std::string reports;
  CompositeDisposable subscriptions;
  world.Add<MatchListener>([&](MatchListener& it) {
    it.OnMatchStateChanged
        .Subscribe([&](MatchState state) { reports += "state " + std::to_string(int(state)) + " "; })
        .AddTo(subscriptions);
    it.OnStartCountdownSecondChanged.Subscribe([&](int second) { reports += std::to_string(second) + " "; })
        .AddTo(subscriptions);
  });
  match.StartMatch();
  world.Run(4s);
  EXPECT_EQ(reports, "state 0 0 3 state 1 2 1 0 state 2 ");
}

}  // namespace
}  // namespace kelpo
