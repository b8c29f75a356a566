#include <gmock/gmock.h>

#include "definitions/fixtures/PlayableSet.h"
#include "entities/ListenerContext.h"
#include "foundation/Rnd.h"
#include "foundation/Vector2Extention.h"
#include "match/enemies/Enemy.h"
#include "match/level/Collector.h"
#include "match/level/Match.h"
#include "match/level/Pickup.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "scenarios/ScenarioTypes.h"
#include "scenarios/fixtures/TutorialPlayer.h"
#include "scenarios/steps/PresentationSteps.h"
#include "scenarios/tutorial/TutorialBotEntity.h"
#include "scenarios/tutorial/TutorialMatchScenario.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"
#include "sessions/fixtures/OnlineMatch.h"

namespace kelpo {
namespace {

// Records the tutorial's hints.
class HintRecorder final : public Entity, public IListener {
 public:
  std::vector<std::string> Hints;

  void Rules(ListenerContext& context) override {
    context.For<HintScenarioStep>()
        .On([](const HintScenarioStep& step) { return step.ShowHint; })
        .OfRuleName("Rule_HintRecorder_1")
        .Called([this](const auto& hint) {
          Hints.push_back(std::get<0>(hint).substr(std::strlen("TUTORIAL_SCENARIO_HINT_")));
        });
  }
};

// A player in the tutorial, on a client. The server runs the script.
struct TutorialTest : testing::Test {
  TutorialTest() {
    Level.Scenario = &Scenario;
    Level.StartMatch();
  }

  void Tick() {
    Online.Tick();
    Client.CopyOf(Manager).FollowPhysicsBodies(Manager);
    if (!Level.IsDestroyed()) Kills = OnServer.Profile->Results->ZombiesKilled;
  }

  void DoAllSteps() {
    for (int i = 0; i < 1500 && !Level.IsDestroyed(); ++i) {
      Skilled.Act();
      Tick();
    }
  }
  // Uses the controls at random.
  void ActRandomly() {
    const auto anywhere = [this] {
      return Vector2Extention::DegreeToVector2(Chance.InsideInterval(0.0f, 360.0f));
    };
    Stick.WalkAxis = anywhere();
    Stick.DirectionAxis = anywhere();
    Stick.IsManualAiming = Chance.NextBelow(3) == 0;
    Stick.IsAutoAimHeld = Chance.NextBelow(3) == 0;
    Stick.CurrentWeapon = Chance.NextBelow(2);
    if (Chance.NextBelow(4) == 0) Stick.ApplyPerk.Call({std::uint8_t(0), OnClient.Position()});
  }

  const bool AreTypesKnown =
      (RegisterScenarioTypes(), Types().Add<HintRecorder>("Tutorial.HintRecorder"), true);
  OnlineMatch Online;
  Match& Level = Online.Server.Add<Match>([](Match& it) { it.LocationId = 7; });
  TutorialMatchScenario& Scenario = Online.Server.Add<TutorialMatchScenario>();
  TutorialMatchScenarioManager& Manager = *Scenario._tutorialScenarioManager;
  Player& OnServer = Online.Server.Join(7);
  OnlineMatch::Client& Client = Online.Join(7);
  Player& OnClient = (Online.SendState(Client), Client.CopyOf(OnServer));
  Input& Stick = *OnClient.Profile->Input;
  TutorialPlayer Skilled{Scenario, OnClient};
  Rnd Chance{1};
  int Kills = 0;
};

TEST_F(TutorialTest, CanBePlayedToTheEnd) {
  EXPECT_EQ(Scenario.UsedScenarioSteps->Count(), 25);
  const HintRecorder& recorder = Client.World.Container.Create<HintRecorder>();
  DoAllSteps();
  EXPECT_TRUE(Level.IsDestroyed()) << Skilled.StepInProgress();
  EXPECT_THAT(
      recorder.Hints,
      testing::ElementsAre("STEP_INITIAL", "TAKE_WEAPON", "ATTACK_STICK_TO_MANUAL_ATTACK",
                           "TAP_ATTACK_STICK_TO_AUTO_ATTACK", "MOVE_TO_ULT_ROOM", "NEED_IN_ULT_WEAPON",
                           "SWITCH_WEAPON", "HOLD_ATTACK_STICK_FOR_PERMANENT_ATTACK", "KELPOS_COLLECTOR",
                           "BOT_SPEECH", "ONLY_ZOMBIES_SHOOTABLE", "MOVE_PERK_STICK", "FINISH"));
  EXPECT_EQ(Kills, 8) << "two enemies twice, a big one, and the opponent's three";
}

TEST_F(TutorialTest, CanBeFinishedAfterMistakes) {
  std::string step;
  int ticks = 0;
  for (int i = 0; i < 4000 && !Level.IsDestroyed(); ++i) {
    if (std::exchange(step, Skilled.StepInProgress()) != step) ticks = 0;
    if (++ticks > 60) {
      Skilled.Act();
    } else if (ticks % 5 == 1) {
      ActRandomly();
    }
    Tick();
  }
  EXPECT_TRUE(Level.IsDestroyed()) << Skilled.StepInProgress() << " at "
                                   << OnServer.ServerPosition().ToString();
}

struct QuickPerksTest : ChangedPlayableSet, TutorialTest {
  QuickPerksTest()
      : ChangedPlayableSet([](DefinitionsDto& set) {
          for (PerkDef& perk : set.PerkDefs) perk.AnimationMs = 100;  // the cast is over before the next tick
        }) {}
};

TEST_F(QuickPerksTest, CountInTheTutorial) {
  DoAllSteps();
  EXPECT_TRUE(Level.IsDestroyed()) << Skilled.StepInProgress();
}

// The tutorial usually has a perk to cast, and an opponent whose guns and backpack players can choose, too.
// Here, there are none.
struct FewItemsTest : ChangedPlayableSet, TutorialTest {
  FewItemsTest()
      : ChangedPlayableSet([](DefinitionsDto& set) {
          for (WeaponDef& weapon : set.WeaponDefs) weapon.SkeletonDescription->IsMelee = true;
          for (BackPackDef& backpack : set.BackPackDefs) backpack.IsHiddenInArsenal = true;
          set.PerkDefs.clear();
          set.InitialInventoryDef->InitialSlots->Perks.clear();
        }) {}
};

TEST_F(FewItemsTest, AreEnoughForTheTutorial) {
  DoAllSteps();
  EXPECT_TRUE(Level.IsDestroyed()) << Skilled.StepInProgress();
}

TEST_F(TutorialTest, DoorsStopThePlayerOnClientAndServer) {
  Online.Run(2s);
  const float x = OnServer.ServerPosition().x;
  Manager.CreatePhysicsBodies({{x + 2, 5}, {x + 3, 5}, {x + 3, -5}, {x + 2, -5}});
  Stick.WalkAxis = {1, 0.1f};
  for (int i = 0; i < 20; ++i) Tick();
  EXPECT_LT(OnServer.ServerPosition().x, x + 2);
  EXPECT_LT(Vector2::Distance(OnClient.Position, OnServer.Position), 0.3f);
}

TEST_F(TutorialTest, TheOpponentHoldsTheUltimateWeaponAndNeverFires) {
  // One of each kind: predicted by clients, and not.
  for (const int weapon : {items::Minigun, items::RocketLauncher}) {
    TutorialBotEntity& opponent = TutorialBotEntity::Spawn(
        Online.Server.Container,
        {.Id = weapon, .SpawnPosition = TutorialPlayer::Opponent, .UltimateWeaponId = weapon});
    Online.Run(2s);
    const BaseWeapon& held = *(*opponent.Profile->Weapons)[1];
    EXPECT_EQ(held.WeaponDefId, weapon);
    EXPECT_EQ(held.Ammo, -1) << weapon;
    EXPECT_FALSE(Client.CopyOf(held).IsEmpty()) << weapon;
  }
}

}  // namespace
}  // namespace kelpo
