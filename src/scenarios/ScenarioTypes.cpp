#include "scenarios/ScenarioTypes.h"

#include "entities/WireName.h"
#include "match/MatchTypes.h"
#include "replication/WireForms.h"
#include "scenarios/bots/BotEntity.h"
#include "scenarios/bots/BotStarter.h"
#include "scenarios/steps/GoalSteps.h"
#include "scenarios/steps/PresentationSteps.h"
#include "scenarios/steps/WorldSteps.h"
#include "scenarios/tutorial/TutorialMatchScenario.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {

void RegisterScenarioTypes() {
  RegisterMatchTypes();
  TypeRegistry& types = Types();
  types.Add<BotEntity>("KelpoView.Bot.BotEntity");
  types.Add<BotStarter>("KelpoView.Bot.BotStarter");

  const std::string scenarios = "KelpoLogic.Models.Match.MatchScenarios";
  AddDerivedTypes<BaseMatchScenario, TutorialMatchScenario>(scenarios);
  types.Add<TutorialMatchScenarioManager>(scenarios + ".TutorialMatchScenarioManager");
  types.Add<TutorialBotEntity>(scenarios + ".ScenarioHelpers.TutorialBotEntity");
  AddDerivedTypes<Actor, TutorialDoor>("KelpoLogic.Models.Match.Actors.Tutorial");

  const std::string steps = scenarios + ".ScenarioSteps";
  const std::string goals = steps + ".Goals";
  const std::string sticks = steps + ".StickTutorial";
  types.Add<BaseScenarioStep>(steps + ".BaseScenarioStep");
  AddDerivedTypes<BaseScenarioStep, DoorRemoveStep, KillAliveEnemiesStep, PickupWeaponScenarioStep,
                  SwitchWeaponAvailabilityStep, WeaponAvailabilityStep>(steps);
  AddDerivedTypes<BaseScenarioStep, BotScenarioStep>(steps + ".ActiveObjects");
  AddDerivedTypes<BaseScenarioStep, HintScenarioStep>(steps + ".GuiElements");
  AddDerivedTypes<BaseScenarioStep, PlayerDisabledScenarioStep, SpawnPlayerAtPositionStep>(steps +
                                                                                           ".StatusEffects");
  AddDerivedTypes<BaseScenarioStep, DelayScenarioStep, RigAnimationStep>(steps + ".TimeEvents");
  AddDerivedTypes<BaseScenarioStep, BaseScenarioGoal, CollectorAtDistanceScenarioGoal, DoorSpawnStep,
                  SpawnCollectorStep, SpawnKelposStep, SpawnNormalWeaponStep, TutorialSpawnEnemiesStep>(
      goals);
  AddDerivedTypes<BaseScenarioGoal, AttackOrTimeGoal, EnemyAgredScenarioGoal, EnemyKilledScenarioGoal,
                  KelposCollectedScenarioGoal, KelposPickedUpScenarioGoal, PerkStickUsageGoal,
                  PlayerAtPositionScenarioGoal, SwitchWeaponStickStepGoal, ZombiesQuantityGoalStep>(goals);
  AddDerivedTypes<BaseScenarioGoal, AutoAttackStickStep, ManualAttackStickStep, MovementStickStep>(sticks);
  AddGenericTypes<MList<BaseScenarioStep*>, MList<TutorialBotEntity*>>();
  AddWireForms<RigAnimationStepSettings, TutorialDoorSettings, TutorialFingerSettings, std::tuple<bool, bool>,
               std::tuple<float, bool>, std::tuple<std::string, bool>>();
}

}  // namespace kelpo
