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
  types.Add<BaseScenarioStep>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.BaseScenarioStep");
  types.Add<BaseScenarioGoal>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.BaseScenarioGoal")
      .Base<BaseScenarioStep>();
  types.Add<BotEntity>("KelpoView.Bot.BotEntity");
  types.Add<BotStarter>("KelpoView.Bot.BotStarter");
  types.Add<TutorialMatchScenario>("KelpoLogic.Models.Match.MatchScenarios.TutorialMatchScenario")
      .Base<BaseMatchScenario>();
  types
      .Add<KelposCollectedScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.KelposCollectedScenarioGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<KelposPickedUpScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.KelposPickedUpScenarioGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<EnemyKilledScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.EnemyKilledScenarioGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<SpawnCollectorStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.SpawnCollectorStep")
      .Base<BaseScenarioStep>();
  types.Add<SpawnKelposStep>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.SpawnKelposStep")
      .Base<BaseScenarioStep>();
  types
      .Add<CollectorAtDistanceScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.CollectorAtDistanceScenarioGoal")
      .Base<BaseScenarioStep>();
  types
      .Add<EnemyAgredScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.EnemyAgredScenarioGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<HintScenarioStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.GuiElements.HintScenarioStep")
      .Base<BaseScenarioStep>();
  types
      .Add<DelayScenarioStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.TimeEvents.DelayScenarioStep")
      .Base<BaseScenarioStep>();
  types
      .Add<PlayerAtPositionScenarioGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.PlayerAtPositionScenarioGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<PlayerDisabledScenarioStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.StatusEffects.PlayerDisabledScenarioStep")
      .Base<BaseScenarioStep>();
  types
      .Add<SpawnPlayerAtPositionStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.StatusEffects.SpawnPlayerAtPositionStep")
      .Base<BaseScenarioStep>();
  types
      .Add<RigAnimationStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.TimeEvents.RigAnimationStep")
      .Base<BaseScenarioStep>();
  types.Add<TutorialDoor>("KelpoLogic.Models.Match.Actors.Tutorial.TutorialDoor").Base<Actor>();
  types.Add<DoorRemoveStep>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.DoorRemoveStep")
      .Base<BaseScenarioStep>();
  types.Add<DoorSpawnStep>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.DoorSpawnStep")
      .Base<BaseScenarioStep>();
  types
      .Add<ZombiesQuantityGoalStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.ZombiesQuantityGoalStep")
      .Base<BaseScenarioGoal>();
  types
      .Add<PickupWeaponScenarioStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.PickupWeaponScenarioStep")
      .Base<BaseScenarioStep>();
  types
      .Add<ManualAttackStickStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.StickTutorial.ManualAttackStickStep")
      .Base<BaseScenarioGoal>();
  types
      .Add<MovementStickStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.StickTutorial.MovementStickStep")
      .Base<BaseScenarioGoal>();
  types.Add<TutorialMatchScenarioManager>(
      "KelpoLogic.Models.Match.MatchScenarios.TutorialMatchScenarioManager");
  types
      .Add<TutorialSpawnEnemiesStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.TutorialSpawnEnemiesStep")
      .Base<BaseScenarioStep>();
  types
      .Add<SpawnNormalWeaponStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.SpawnNormalWeaponStep")
      .Base<BaseScenarioStep>();
  types
      .Add<AutoAttackStickStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.StickTutorial.AutoAttackStickStep")
      .Base<BaseScenarioGoal>();
  types
      .Add<SwitchWeaponStickStepGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.SwitchWeaponStickStepGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<WeaponAvailabilityStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.WeaponAvailabilityStep")
      .Base<BaseScenarioStep>();
  types.Add<AttackOrTimeGoal>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.AttackOrTimeGoal")
      .Base<BaseScenarioGoal>();
  types
      .Add<PerkStickUsageGoal>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.Goals.PerkStickUsageGoal")
      .Base<BaseScenarioGoal>();
  types.Add<KillAliveEnemiesStep>("KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.KillAliveEnemiesStep")
      .Base<BaseScenarioStep>();
  types.Add<TutorialBotEntity>("KelpoLogic.Models.Match.MatchScenarios.ScenarioHelpers.TutorialBotEntity");
  types
      .Add<BotScenarioStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.ActiveObjects.BotScenarioStep")
      .Base<BaseScenarioStep>();
  types
      .Add<SwitchWeaponAvailabilityStep>(
          "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.SwitchWeaponAvailabilityStep")
      .Base<BaseScenarioStep>();
  AddGenericTypes<MList<BaseScenarioStep*>, MList<TutorialBotEntity*>>();
  AddWireForms<RigAnimationStepSettings, TutorialDoorSettings, TutorialFingerSettings, std::tuple<bool, bool>,
               std::tuple<float, bool>, std::tuple<std::string, bool>>();
}

}  // namespace kelpo
