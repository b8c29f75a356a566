#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "definitions/BaseDataFacade.h"
#include "foundation/Rnd.h"
#include "foundation/Vector2Extention.h"
#include "match/SharedBodyAspect.h"
#include "match/Timer.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/level/Match.h"
#include "match/perks/PerkBase.h"
#include "match/perks/Wall.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "match/weapons/PDBullet.h"
#include "physics/QuibWorld.h"
#include "sessions/fixtures/OnlineMatch.h"
#include "support/LongRun.h"

namespace kelpo {
namespace {

UserProfileEntry AccountWith(const WeaponDef& onlyWeapon) {
  UserProfileEntry account = NewAccount(7);
  account.InventorySlot->WeaponStandard = onlyWeapon.Id;
  account.InventorySlot->WeaponUltimate = 0;
  return account;
}

UserProfileEntry AccountWith(std::string_view perk) {
  UserProfileEntry account = NewAccount(7);
  const PerkDef* def = BaseDataFacade::Instance().PerkDefs.Find(perk);
  account.InventorySlot->Perks = List<int>{def->Id};
  return account;
}

// A player in a level without enemies, with a delay of 200 ms to the server. The player walks, aims and
// shoots at random.
struct RemotePlayer {
  explicit RemotePlayer(const UserProfileEntry& account = NewAccount(7))
      : OnServer(Online.Server.Join(account)) {
    Client.Delay = 200ms;
    auto& resolver = *OnClient.PredictionResolver;
    resolver.OnMismatch = [this, correct = resolver.OnMismatch](const auto& server, const auto& predictions) {
      ++Corrections;
      correct(server, predictions);
    };
    for (BaseWeapon* weapon : *OnServer.Profile->Weapons) weapon->InitClip();  // the server checks shots
    OnServer.SpawnAt({0, 0});
  }
  // With plenty of ammunition, also for ultimate weapons.
  explicit RemotePlayer(const WeaponDef& onlyWeapon) : RemotePlayer(AccountWith(onlyWeapon)) {
    OnServer.CurrentWeapon()->Refill(1000);
  }

  Vector2 AnyDirection() { return Vector2Extention::DegreeToVector2(Chance.InsideInterval(0.0f, 360.0f)); }
  void Tick() {
    if (Time % 10 == 0) Controls.WalkAxis = AnyDirection();
    if (Time % 7 == 0) Controls.DirectionAxis = AnyDirection();
    const int style = IsShooting ? Time / 20 % 4 : 0;
    Controls.IsManualAiming = style == 1;
    Controls.IsAutoAimHeld = style == 2;
    Controls.TappedInLastFrame = style == 3 && Time % 5 == 0;
    Online.Tick();
    ++Time;
    ShotsOnClient += Controls.ShootWasMade;
    for (const AnyNetEvent& event : Online.Server.Dispatcher.Log.Since(
             std::exchange(_lastEvent, Online.Server.Dispatcher.Log.LastEventNumber))) {
      const auto* const signal = std::get_if<SignalNetEvent>(&event);
      ShotsOnServer += signal != nullptr && signal->JointInfo->Name == "WeaponUsed";
    }
  }
  // Often two of the client's messages arrive in the same tick, and none in the one before.
  void PlayUnevenly(int ticks) {
    for (; ticks > 0; --ticks) {
      Client.Delay = Chance.NextBelow(2) == 0 ? 200ms : 300ms;
      Tick();
    }
  }

  OnlineMatch Online;
  Match& Level = Online.Server.Add<Match>([](Match& it) { it.LocationId = 1; });
  Player& OnServer;
  OnlineMatch::Client& Client = Online.Join(7);
  Player& OnClient = (Online.SendState(Client), Client.CopyOf(OnServer));
  Input& Controls = *OnClient.Profile->Input;
  bool IsShooting = false;
  int Time = 0;
  int Corrections = 0;
  int ShotsOnClient = 0, ShotsOnServer = 0;
  Rnd Chance{1};

 private:
  int _lastEvent = Online.Server.Dispatcher.Log.LastEventNumber;
};

TEST(Prediction, NeedsNoCorrectionsAlongObstacles) {
  RemotePlayer player;
  int slides = 0;  // ticks in which the input was turned along an obstacle
  while (player.Time < 600) {
    player.Tick();
    if (Vector2::Distance(player.Controls.WalkAxis, player.Controls.WalkAxisToSend) > 0.1f) ++slides;
  }
  EXPECT_GT(slides, 100);
  EXPECT_EQ(player.Corrections, 0);
}

// A tiny part of the aim decides whether the player walks backwards, which is slower. The server receives the
// aim rounded, without that part.
TEST(Prediction, HasTheSameSpeedWhenWalkingSideways) {
  RemotePlayer player;
  player.Controls.IsManualAiming = true;
  player.Controls.DirectionAxis = {0, 1};
  player.Online.Run(500ms);
  player.Controls.DirectionAxis = {1, 4e-7f};
  player.Controls.WalkAxis = {0, 1};
  player.Online.Run(1s);
  EXPECT_EQ(player.Corrections, 0);
}

// The automatic aim leaves the direction of its last shot in the input.
TEST(Prediction, PlayersWhoStopKeepFacingWhereTheyWalked) {
  RemotePlayer player;
  player.Controls.DirectionAxis = Vector2::Left;
  player.Controls.WalkAxis = Vector2::Right;
  player.Online.Run(500ms);
  player.Controls.WalkAxis = Vector2::Zero;
  player.Online.Run(500ms);
  EXPECT_EQ(player.OnServer.ServerState->Direction, Vector2::Right);
  EXPECT_EQ(player.OnClient.ClientState->Direction, Vector2::Right);
}

TEST(Prediction, WallsExistOnBothSides) {
  RemotePlayer player(AccountWith("Wall"));
  (*player.OnServer.Profile->Perks)[0]->Apply(player.OnServer, {0.123456f, -0.056789f});
  const Wall& wall = *player.Online.Server.Domain.Get<Wall>();
  player.Online.Run(500ms);  // until the client knows the wall
  while (wall.Timer->Remained() > 500ms) player.Tick();
  EXPECT_GT(player.Time, 30);
  EXPECT_TRUE(wall.ContainsPoint(player.OnServer.ServerPosition()));
  EXPECT_EQ(player.Corrections, 0);

  // The player walks on when the wall ends on the server.
  const std::size_t bodies = player.Client.World.Physics().Bodies().size();
  player.Controls.WalkAxis = {1, 0};
  player.Online.Run(2s);
  EXPECT_TRUE(wall.IsDestroyed());
  EXPECT_EQ(player.Corrections, 0);
  EXPECT_EQ(player.Client.World.Physics().Bodies().size(), bodies - 10);
}

TEST(Prediction, RecoversAfterAPushOnTheServer) {
  RemotePlayer player;
  player.Online.Run(1s);
  QuibBody& body = *player.OnServer.SharedBodyAspect->Body;
  body.SetPosition(body.Position() + Vector2{0.3137f, 0.2141f});
  player.Controls.WalkAxis = {0.5f, 0.5f};
  player.Online.Run(2s);
  EXPECT_EQ(player.Corrections, 1);
  player.Controls.WalkAxis = {};
  player.Online.Run(1s);
  const Vector2 apart = player.OnClient.Position() - player.OnServer.Position();
  EXPECT_LT(apart.Magnitude(), 0.015f);  // a hundredth on each axis
}

// The player walks for a second and is then inked by another one, who is returned.
Player& WalkIntoInk(RemotePlayer& player, int ms) {
  Player& other = player.Online.Server.Join(8);
  player.Controls.WalkAxis = {0.6f, 0.8f};
  player.Online.Run(1s);
  player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Ink, ms);
  return other;
}

// The first correction already reverses the input of all frames since the effect began, so that no other one
// is needed. The client knows when the effect will end on the server.
TEST(Prediction, IsCorrectedOnceAfterInk) {
  RemotePlayer player;
  WalkIntoInk(player, 2000);
  player.Online.Run(1900ms);
  EXPECT_EQ(player.Corrections, 1);
  player.Online.Run(2s);
  EXPECT_EQ(player.Corrections, 1);
}

// Afterwards, the server makes the player's steps no later than before.
TEST(Prediction, NeedsNoCorrectionWhenTheGameHangsDuringInk) {
  RemotePlayer player;
  WalkIntoInk(player, 4000);
  player.Online.Run(1s);
  player.Client.IsHanging = true;
  player.Online.Run(2s);
  player.Client.IsHanging = false;
  player.Online.Run(3s);
  EXPECT_EQ(player.Corrections, 1);  // when the effect begins
}

// Obstacles would enlarge a difference of less than a hundredth.
TEST(Prediction, ContinuesExactlyAfterACorrection) {
  for (int seed = 1; seed <= 5; ++seed) {
    SCOPED_TRACE(seed);
    RemotePlayer player;
    player.Chance = Rnd(seed);
    Player& other = player.Online.Server.Join(8);
    while (player.Time < 15) player.Tick();
    player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Ink, 1000);
    while (player.Time < 600) player.Tick();
    EXPECT_EQ(player.Corrections, 1);
  }
}

TEST(Prediction, ContinuesAtTheServersPositionAfterFreezeAndDeath) {
  RemotePlayer player;
  Player& other = player.Online.Server.Join(8);
  const auto walk = [&](int ticks) {
    while (ticks-- > 0) player.Tick();
  };
  for (int i = 0; i < 5; ++i) {
    walk(25);
    player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Freeze, 1000);
    walk(25);
    player.OnServer.Kill(nullptr);
    walk(25);
    player.OnServer.SpawnAt({0.1234f * float(i), 0});
  }
  EXPECT_EQ(player.Corrections, 0);
}

// With ink, the player has walked another way than predicted. The client learns of it together with the stun.
TEST(Prediction, RepeatsNoStepsFromBeforeAStun) {
  RemotePlayer player;
  Player& other = WalkIntoInk(player, 5000);
  player.Online.Run(100ms);
  player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Stun, 1000);
  player.Client.Delay = 500ms;
  player.Online.Run(300ms);
  player.Client.Delay = 200ms;
  player.Online.Run(2s);
  EXPECT_EQ(player.Corrections, 0);
}

// The start and the current position of each bullet that was shot in this world.
using Bullets = std::vector<std::array<float, 4>>;
Bullets BulletsIn(const AntiCore& world) {
  Bullets bullets;
  for (const PDBullet* bullet : world.Domain.All<PDBullet>()) {
    if (bullet->IsDead || bullet->Node->IsNetEntity()) continue;
    const Vector2 position = bullet->Position;
    bullets.push_back({bullet->StartPosition->x, bullet->StartPosition->y, position.x, position.y});
  }
  std::ranges::sort(bullets);
  return bullets;
}

TEST(Prediction, BothSidesShootTheSameBullets) {
  TestMatch::Prepare();
  for (const WeaponDef& weapon : BaseDataFacade::Instance().WeaponDefs) {
    SCOPED_TRACE(weapon.Name);
    RemotePlayer player(weapon);
    player.IsShooting = true;

    std::map<int, Bullets> onClient;
    int shots = 0;
    std::size_t most = 0;
    while (player.Time < 160) {
      player.Tick();
      shots += player.Controls.ShootWasMade ? 1 : 0;
      onClient[player.OnClient.ClientState->FrameIdx] = BulletsIn(player.Client.World);
      const Bullets onServer = BulletsIn(player.Online.Server);
      most = std::max(most, onServer.size());
      ASSERT_EQ(onClient[player.OnServer.ServerState->FrameIdx], onServer);
    }
    EXPECT_GT(shots, 5);
    EXPECT_EQ(most > 0, weapon.Projectile == ProjectileType::Bullet);
    EXPECT_EQ(player.Corrections, 0);
  }
}

// A player who keeps shooting while waiting for the new life.
TEST(Prediction, TheFirstShotOfANewLifeStartsAtThePlayer) {
  RemotePlayer player;
  player.Controls.IsManualAiming = true;
  player.Controls.WalkAxis = {1, 0};
  player.Online.Run(1s);
  player.OnServer.Kill(nullptr);
  player.Online.Run(2s);
  player.OnServer.SpawnAt({0, 0});
  while (BulletsIn(player.Client.World).empty()) player.Online.Tick();
  const auto [x, y, currentX, currentY] = BulletsIn(player.Client.World)[0];
  EXPECT_LT(Vector2::Distance({x, y}, player.OnClient.Position), 1);
}

// Players don't turn during an attack, and run slower where they don't face.
TEST(Prediction, ANewLifeCanBeginWithAnAttack) {
  TestMatch::Prepare();
  for (const WeaponDef& weapon : BaseDataFacade::Instance().WeaponDefs) {
    RemotePlayer player(weapon);
    player.Controls.IsManualAiming = true;
    player.Controls.DirectionAxis = {-1, 0};
    player.Controls.WalkAxis = {1, 0};
    player.Online.Run(1s);
    player.OnServer.Kill(nullptr);
    player.Online.Run(2s);
    player.OnServer.SpawnAt({0, 0});
    player.Online.Run(2s);
    EXPECT_EQ(player.Corrections, 0) << weapon.Name;
  }
}

// The client makes some more shots before it learns that the player was stunned.
TEST(Prediction, BothSidesAgreeOnTheAmmunitionAfterAStun) {
  RemotePlayer player;
  Player& other = player.Online.Server.Join(8);
  const BaseWeapon& onServer = *player.OnServer.GetUltimateWeapon();
  player.OnServer.GetUltimateWeapon()->Refill(100);
  player.Controls.CurrentWeapon = 1;
  player.Controls.IsManualAiming = true;
  player.Online.Run(3s);
  player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Stun, 1000);
  player.Online.Run(3s);
  player.Controls.IsManualAiming = false;
  player.Online.Run(1s);
  EXPECT_LT(onServer.Ammo, 80);
  EXPECT_EQ(player.Client.CopyOf(onServer).Ammo, onServer.Ammo);
}

// The server knows earlier that the stun is over. It would take the tap, and aim for ever, as the client
// makes no shot.
TEST(Prediction, ATapDuringAStunHasNoEffect) {
  RemotePlayer player;
  Player& other = player.Online.Server.Join(8);
  player.OnServer.GetUltimateWeapon()->Refill(100);
  player.Controls.CurrentWeapon = 1;
  player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Stun, 1000);
  while (player.OnServer.CannotAct()) player.Online.Tick();
  ASSERT_TRUE(player.OnClient.CannotAct());
  player.Controls.TappedInLastFrame = true;
  player.Online.Run(2s);
  EXPECT_FALSE(player.OnServer.IsUsingWeapon());
}

// The client has made some more shots when it learns of the new number, often together with the next message.
TEST(Prediction, BothSidesAgreeOnAmmunitionThatArrivesDuringShots) {
  RemotePlayer player;
  BaseWeapon& onServer = *player.OnServer.GetUltimateWeapon();
  onServer.Refill(100);
  player.Controls.CurrentWeapon = 1;
  const auto play = [&player](int ticks) {
    for (; ticks > 0; --ticks) {
      player.Client.Delay = player.Chance.NextBelow(2) == 0 ? 200ms : 300ms;
      player.Online.Tick();
    }
  };
  for (int round = 0; round < 10; ++round) {
    player.Controls.IsManualAiming = true;
    play(15);
    onServer.Refill(onServer.Ammo + 15);
    play(10);
    player.Controls.IsManualAiming = false;
    play(10);
    EXPECT_LT(onServer.Ammo, 100);
    EXPECT_EQ(player.Client.CopyOf(onServer).Ammo, onServer.Ammo);
  }
}

// The player holds the stick all the time. The server has released it when the player died.
TEST(Prediction, ShootsInANewLifeThatArrivesTogetherWithTheDeath) {
  RemotePlayer player;
  player.Controls.IsManualAiming = true;
  player.Online.Run(1s);
  player.Client.Delay = 4s;
  player.OnServer.Kill(nullptr);
  player.Online.Run(3s);
  player.OnServer.SpawnAt({0, 0});
  player.Online.Run(1s);
  player.Client.Delay = 200ms;
  std::map<int, Bullets> onClient;
  for (int i = 0; i < 10; ++i) {
    player.Online.Tick();
    onClient[player.OnClient.ClientState->FrameIdx] = BulletsIn(player.Client.World);
  }
  EXPECT_FALSE(BulletsIn(player.Online.Server).empty());
  EXPECT_EQ(onClient[player.OnServer.ServerState->FrameIdx], BulletsIn(player.Online.Server));
}

// The client goes on shooting until it learns of the new life. The server doesn't make these shots.
TEST(Prediction, BothSidesAgreeOnAmmunitionAfterADeathThatIsOverAtOnce) {
  for (const TimeSpan shootsFor : {0ms, 100ms, 200ms, 300ms, 400ms, 600ms, 1000ms}) {
    RemotePlayer player;
    BaseWeapon& onServer = *player.OnServer.GetUltimateWeapon();
    onServer.Refill(100);
    player.Controls.CurrentWeapon = 1;
    player.Controls.IsManualAiming = true;
    player.Online.Run(2s);
    player.OnServer.Kill(nullptr);
    player.OnServer.SpawnAt({0, 0});
    player.Online.Run(shootsFor);
    player.Controls.IsManualAiming = false;
    player.Online.Run(1s);
    EXPECT_LT(onServer.Ammo, 100);
    EXPECT_EQ(player.Client.CopyOf(onServer).Ammo, onServer.Ammo) << shootsFor / 1ms;
  }
}

// On the server, shots may seem to follow each other too quickly.
TEST(Prediction, TheServerMakesEveryShotWhenMessagesArriveUnevenly) {
  TestMatch::Prepare();
  for (const WeaponDef& weapon : BaseDataFacade::Instance().WeaponDefs) {
    RemotePlayer player(weapon);
    player.IsShooting = true;
    player.PlayUnevenly(390);
    player.IsShooting = false;
    player.PlayUnevenly(10);  // then the last messages arrive
    EXPECT_GT(player.ShotsOnClient, 5) << weapon.Name;
    EXPECT_EQ(player.ShotsOnServer, player.ShotsOnClient) << weapon.Name;
    EXPECT_EQ(player.Corrections, 0) << weapon.Name;
  }
}

// The client learns late that the player was stunned or killed, and that this is over.
TEST(Prediction, BothSidesAgreeAgainAfterRandomInterruptions) {
  for (int round = 0; round < Times(20); ++round) {
    const int seed = FromEnvironment("SEED", 1) + round;
    SCOPED_TRACE(seed);
    RemotePlayer player;
    player.Chance = Rnd(seed);
    Player& other = player.Online.Server.Join(8);
    BaseWeapon& minigun = *player.OnServer.GetUltimateWeapon();
    minigun.Refill(1000);
    player.Controls.CurrentWeapon = 1;
    player.IsShooting = true;
    player.PlayUnevenly(player.Chance.InsideInterval(10, 90));
    if (player.Chance.NextBelow(2) == 0) {
      player.OnServer.StatusEffectHolder->ApplyStatusEffect(other, StatusEffectType::Stun, 1500);
    } else {
      player.OnServer.Kill(nullptr);
      player.PlayUnevenly(15);
      player.OnServer.SpawnAt({0, 0});
    }
    player.PlayUnevenly(30);
    player.IsShooting = false;
    player.PlayUnevenly(10);
    EXPECT_FALSE(player.OnServer.IsUsingWeapon());

    player.ShotsOnClient = player.ShotsOnServer = 0;
    player.IsShooting = true;
    player.PlayUnevenly(80);
    player.IsShooting = false;
    player.PlayUnevenly(10);
    EXPECT_EQ(player.ShotsOnServer, player.ShotsOnClient);
    EXPECT_EQ(player.Client.CopyOf(minigun).Ammo, minigun.Ammo);
  }
}

}  // namespace
}  // namespace kelpo
