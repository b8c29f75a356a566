#pragma once

#include "entities/Interfaces.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

class PlayerAtPositionScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class CollectorAtDistanceScenarioGoal final : public BaseScenarioStep, public IClientServerIsolated {};
class EnemyAgredScenarioGoal final : public BaseScenarioGoal {};
class KelposCollectedScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class KelposPickedUpScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class EnemyKilledScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class AttackOrTimeGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class ZombiesQuantityGoalStep final : public BaseScenarioGoal, public IClientServerIsolated {};
class DelayScenarioStep final : public BaseScenarioStep, public IClientServerIsolated {};

class MovementStickStep final : public BaseScenarioGoal, public IClientServerIsolated {};
class ManualAttackStickStep final : public BaseScenarioGoal, public IClientServerIsolated {};
class AutoAttackStickStep final : public BaseScenarioGoal, public IClientServerIsolated {};
class SwitchWeaponStickStepGoal final : public BaseScenarioGoal, public IClientServerIsolated {};
class PerkStickUsageGoal final : public BaseScenarioGoal, public IClientServerIsolated {};

}  // namespace kelpo
