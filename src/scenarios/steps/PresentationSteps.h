#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/Signal.h"
#include "protocol/Record.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

// Shows a text, or takes it away.
class HintScenarioStep final : public BaseScenarioStep, public ISingleton {
 public:
  Signal<> HideHint{this, "HideHint", 1000};
  Signal<std::tuple<std::string, bool>> ShowHint{this, "ShowHint", 1002};  // its key, and the side
};

struct RigAnimationStepSettings {
  bool IsLastAnimationIdle = false;
  std::string ResourceId;
  std::vector<std::string> AnimationsNameList;
  float xSpawnPosition = 0;
  float ySpawnPosition = 0;
  std::int32_t SortingOrder = 0;
  bool CustomScale = false;
  float Scale = 0;

  RECORD(RigAnimationStepSettings, "KelpoLogic.Models.Match.MatchScenarios.ScenarioSteps.TimeEvents",
         IsLastAnimationIdle, ResourceId, AnimationsNameList, xSpawnPosition, ySpawnPosition, SortingOrder,
         CustomScale, Scale)
  friend bool operator==(const RigAnimationStepSettings&, const RigAnimationStepSettings&) = default;
};

class RigAnimationStep final : public BaseScenarioStep {
 public:
  Signal<RigAnimationStepSettings> PlayAnimation{this, "PlayAnimation", 1001};
};

// Lets players look as if they couldn't act.
class PlayerDisabledScenarioStep final : public BaseScenarioStep, public ISingleton {
 public:
  Signal<int> IsAlive{this, "IsAlive", 1000};
  Signal<int> IsDead{this, "IsDead", 1001};
};

class WeaponAvailabilityStep final : public BaseScenarioStep, public IClientServerIsolated {};
class SwitchWeaponAvailabilityStep final : public BaseScenarioStep, public IClientServerIsolated {};
class PickupWeaponScenarioStep final : public BaseScenarioStep, public IClientServerIsolated {};

}  // namespace kelpo
