#include "scenarios/tutorial/TutorialMatchScenario.h"

#include "definitions/TutorialPlaces.h"
#include "scenarios/LinerScenarioStateMachine.h"
#include "scenarios/steps/GoalSteps.h"
#include "scenarios/steps/PresentationSteps.h"
#include "scenarios/steps/WorldSteps.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {
namespace {

const std::vector<Vector2> KelposAtTheCollector{{7.8f, 0.9f}, {8.4f, 0.1f}, {9, 0.8f}, {9.4f, 0.2f}};
constexpr Vector2 SecondDoorFence[] = {{5.2f, -0.3f},  {5.38f, -0.2f}, {5.55f, -0.11f}, {5.74f, -0.02f},
                                       {5.92f, 0.11f}, {6.1f, 0.22f},  {6.28f, 0.33f},  {6.46f, 0.42f},
                                       {6.63f, 0.49f}, {6.81f, 0.59f}};

using Enemies = std::vector<TutorialSpawnEnemiesStep::EnemySpawnSettings>;
constexpr EnemyDescriptor Walker{1, 1}, Runner{1, 2}, Fat{2, 3}, PackLeader{3, 1}, PackRunner{3, 2};
const Enemies FirstEnemies{{Walker, TutorialPlaces::Walker}, {Runner, TutorialPlaces::Runner}};
const Enemies BigEnemy{{Fat, TutorialPlaces::BigEnemy}};
const Enemies EnemiesOfTheOpponent{{PackRunner, TutorialPlaces::Opponent - Vector2{0.3f, 0.3f}},
                                   {PackLeader, TutorialPlaces::Opponent - Vector2{-0.1f, -0.3f}},
                                   {PackRunner, TutorialPlaces::Opponent - Vector2{-0.3f, 0.3f}}};

const TutorialBotSettings Opponent{.Id = -11,
                                   .SpawnPosition = TutorialPlaces::Opponent,
                                   .Name = "Opponent",
                                   .SkinId = 3011,
                                   .WeaponId = 2008,
                                   .UltimateWeaponId = 2005};

RigAnimationStepSettings Sign(std::vector<std::string> animations) {
  return {true, "rigs_environment_kelposign", std::move(animations), -4.83f, 0.06f, 1, true, 1.1f};
}
RigAnimationStepSettings Van(std::vector<std::string> animations, bool isLastIdle) {
  return {isLastIdle, "rigs_environment_van2", std::move(animations), TutorialPlaces::Opponent.x,
          TutorialPlaces::Opponent.y};
}

TutorialFingerSettings Pull(Vector2 from, Vector2 anchor) {
  return {
      from,  from + Vector2{100, 100}, 1, false, TutorialMatchScenarioManager::FingerAnimationsNames::Idle,
      anchor};
}
TutorialFingerSettings Tap(Vector2 at) {
  return {at, at, 1, false, TutorialMatchScenarioManager::FingerAnimationsNames::Tap, Vector2::Right};
}

// Adds entries to the script, with a short function for each common kind.
class ScriptBuilder {
 public:
  ScriptBuilder(LinerScenarioStateMachine& script, TutorialMatchScenarioManager& manager)
      : _script(script), _manager(manager) {}

  template <typename TStep>
  void Add() {
    _script.Add<TStep>();
  }
  template <typename TStep, typename TSetUp>
  void Add(TSetUp setUp) {
    _script.Add<TStep>(setUp);
  }
  // The same for steps that need the TutorialMatchScenarioManager.
  template <typename TStep, typename... TArgs>
  void AddWithManager(TArgs... args) {
    Add<TStep>([manager = &_manager, args...](TStep& step) { step.SetData(*manager, args...); });
  }

  void Hint(const char* key, bool isLeftOrRight = true) {
    Add<HintScenarioStep>(
        [=](auto& step) { step.SetUpToShow(std::string("TUTORIAL_SCENARIO_HINT_") + key, isLeftOrRight); });
  }
  void HideHint() {
    Add<HintScenarioStep>([](auto& step) { step.SetUpToHide(); });
  }
  void Wait(float seconds) {
    Add<DelayScenarioStep>([=](auto& step) { step.SetupTargetDelay(seconds); });
  }
  void WaitForPlayerAt(Vector2 position, float tolerance = 1) {
    Add<PlayerAtPositionScenarioGoal>([=](auto& step) { step.SetPlayerTargetPosition(position, tolerance); });
  }
  void Animate(const RigAnimationStepSettings& animation) {
    Add<RigAnimationStep>([=](auto& step) { step.SetupAnimations(animation); });
  }
  void WarmUp(const Enemies& enemies) {
    Add<TutorialSpawnEnemiesStep>([&](auto& step) { step.SetUpForWarmUp(enemies); });
  }
  void Spawn(const Enemies& enemies) {
    Add<TutorialSpawnEnemiesStep>([&](auto& step) { step.SetSpawnedEnemies(enemies); });
  }
  void WaitForKills(const Enemies& enemies) {
    Add<EnemyKilledScenarioGoal>([&](auto& step) { step.SetMaxKillsToCount(int(enemies.size()), false); });
  }
  void CloseDoor(const std::vector<Vector2>& door, std::vector<TutorialDoorSettings> fence = {}) {
    Add<DoorSpawnStep>([&, manager = &_manager, fence](auto& step) { step.SetData(fence, door, *manager); });
  }
  void DropWeapon(const char* drop, Vector2 position) {
    Add<SpawnNormalWeaponStep>([=](auto& step) { step.InitData(drop, position); });
  }

 private:
  LinerScenarioStateMachine& _script;
  TutorialMatchScenarioManager& _manager;
};

}  // namespace

TutorialMatchScenario::TutorialMatchScenario() = default;
TutorialMatchScenario::~TutorialMatchScenario() = default;

void TutorialMatchScenario::OnStart() {
  _tutorialScenarioManager = &Create<TutorialMatchScenarioManager>();
  _script = std::make_unique<LinerScenarioStateMachine>(Node->Container);
  RecordScenario();
  for (IScenarioStep* step : _script->Steps())
    UsedScenarioSteps->Add(&dynamic_cast<BaseScenarioStep&>(*step));
}

void TutorialMatchScenario::Start() {
  BaseMatchScenario::Start();
  _tutorialScenarioManager->Reset();
  _script->Start([this] { Finish(); });
}

void TutorialMatchScenario::RecordScenario() {
  ScriptBuilder script(*_script, *_tutorialScenarioManager);

  // Walking
  script.WarmUp(FirstEnemies);
  script.WarmUp(BigEnemy);
  script.WarmUp(EnemiesOfTheOpponent);
  script.Animate(Sign({"1"}));
  script.Add<SpawnKelposStep>([](auto& step) { step.SetKelpoSpawnPoints(TutorialPlaces::Kelpos); });
  script.Wait(0.3f);
  script.Hint("STEP_INITIAL", false);
  script.Wait(1.7f);
  script.AddWithManager<MovementStickStep>(Pull({230, 230}, Vector2::Zero));
  script.WaitForPlayerAt({-0.9f, 0.8f}, 3.1f);
  script.Hint("TAKE_WEAPON");
  script.Animate(Sign({"2", "3"}));
  script.CloseDoor(TutorialPlaces::FirstDoor);
  std::vector<TutorialDoorSettings> fence;
  for (const Vector2 position : SecondDoorFence)
    fence.push_back({"TutorialLayer7", position, 0, Vector2::One});
  script.CloseDoor(TutorialPlaces::SecondDoor, fence);

  // Manual aiming
  script.DropWeapon("TutorialPistolDrop", TutorialPlaces::Pistol);
  script.WaitForPlayerAt(TutorialPlaces::Pistol);
  script.AddWithManager<PickupWeaponScenarioStep>(true, false);
  script.AddWithManager<WeaponAvailabilityStep>(false, true);
  script.Spawn(FirstEnemies);
  script.Hint("ATTACK_STICK_TO_MANUAL_ATTACK");
  script.AddWithManager<ManualAttackStickStep>(Pull({-266, 335}, Vector2::Right));
  script.WaitForKills(FirstEnemies);
  script.HideHint();
  script.Wait(2);

  // Automatic aiming
  script.Hint("TAP_ATTACK_STICK_TO_AUTO_ATTACK");
  script.Spawn(FirstEnemies);
  script.AddWithManager<WeaponAvailabilityStep>(true, false);
  script.AddWithManager<AutoAttackStickStep>(Tap({-266, 390}));
  script.WaitForKills(FirstEnemies);
  script.HideHint();
  script.AddWithManager<DoorRemoveStep>();
  script.CloseDoor(TutorialPlaces::FirstDoor);
  script.AddWithManager<WeaponAvailabilityStep>(false, false);

  // The ultimate weapon
  script.Hint("MOVE_TO_ULT_ROOM");
  script.WaitForPlayerAt(TutorialPlaces::UltimateRoom);
  script.Spawn(BigEnemy);
  script.Hint("NEED_IN_ULT_WEAPON");
  script.DropWeapon("TutorialMinigunDrop", TutorialPlaces::Minigun);
  script.WaitForPlayerAt(TutorialPlaces::Minigun);
  script.AddWithManager<PickupWeaponScenarioStep>(true, true);
  script.Hint("SWITCH_WEAPON");
  script.AddWithManager<SwitchWeaponStickStepGoal>(Tap({-560, 240}));
  script.AddWithManager<SwitchWeaponAvailabilityStep>(false);
  script.Hint("HOLD_ATTACK_STICK_FOR_PERMANENT_ATTACK");
  script.AddWithManager<WeaponAvailabilityStep>(true, true);
  script.WaitForKills(BigEnemy);
  script.AddWithManager<SwitchWeaponAvailabilityStep>(true);

  // Delivering kelpos. There are more of them here, in case the player has left too many behind.
  script.Add<SpawnKelposStep>([](auto& step) { step.SetKelpoSpawnPoints(KelposAtTheCollector); });
  script.Add<SpawnCollectorStep>();
  script.Wait(0.8f);
  script.Hint("KELPOS_COLLECTOR");
  script.Add<CollectorAtDistanceScenarioGoal>([](auto& step) { step.SetupTargetDistance(5); });
  script.Add<KelposCollectedScenarioGoal>([](auto& step) { step.SetMaxKelposToCount(4); });
  script.HideHint();

  // Perks. The player can't shoot other players, but can cast perks at them.
  script.Add<BotScenarioStep>([](auto& step) { step.SetToSpawnBot(Opponent); });
  script.WaitForPlayerAt(TutorialPlaces::Opponent, 5);
  script.Hint("BOT_SPEECH");
  script.Add<AttackOrTimeGoal>([](auto& step) { step.SetData(3000); });
  script.Hint("ONLY_ZOMBIES_SHOOTABLE");
  script.Wait(3);
  script.Hint("MOVE_PERK_STICK");
  script.Add<PerkStickUsageGoal>([manager = _tutorialScenarioManager()](auto& step) {
    step.SetData(*manager, Pull({-520, 560}, Vector2::Right));
    step.SetTarget(TutorialPlaces::Opponent, 1.5f);
  });
  script.Wait(1);
  script.Spawn(EnemiesOfTheOpponent);
  script.Wait(0.65f);
  script.Add<BotScenarioStep>([](auto& step) { step.SetToKillBot(Opponent.Id); });
  script.Wait(0.85f);
  script.Add<PlayerDisabledScenarioStep>([](auto& step) { step.SetUpDisableSettings(true, false); });
  script.Wait(0.4f);
  script.Animate(Van({"1", "2", "3"}, true));
  script.Wait(0.4f);
  script.Add<KillAliveEnemiesStep>();
  script.Wait(2);

  // The end
  script.Hint("FINISH");
  script.WaitForPlayerAt(TutorialPlaces::VanDoor);
  script.Add<PlayerDisabledScenarioStep>();
  script.Animate(Van({"4"}, false));
  script.Wait(9);
}

}  // namespace kelpo
