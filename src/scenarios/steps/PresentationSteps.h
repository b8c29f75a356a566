#pragma once

#include <string>
#include <tuple>
#include <vector>

#include "entities/Interfaces.h"
#include "entities/Signal.h"
#include "protocol/Record.h"
#include "scenarios/steps/BaseScenarioStep.h"

namespace kelpo {

class TutorialMatchScenarioManager;

// Shows or hides a hint.
class HintScenarioStep final : public ActionStep, public ISingleton {
 public:
  Signal<> HideHint{this, "HideHint", 1000};
  // The text's key, and whether the hint is shown on the left; otherwise it's on the right.
  Signal<std::tuple<std::string, bool>> ShowHint{this, "ShowHint", 1002};

  void SetUpToShow(std::string hintText, bool isLeftOrRight);
  void SetUpToHide() { _hintText = {}; }

 private:
  void Act() override;

  std::string _hintText;  // empty: hides the hint
  bool _isLeftOrRight = false;
};

// A figure that plays animations, one after the other.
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

class RigAnimationStep final : public ActionStep {
 public:
  Signal<RigAnimationStepSettings> PlayAnimation{this, "PlayAnimation", 1001};

  void SetupAnimations(RigAnimationStepSettings settings) { _settings = std::move(settings); }

 private:
  void Act() override;

  RigAnimationStepSettings _settings;
};

// Makes players look disabled. The signals contain the id of the player's participant.
class PlayerDisabledScenarioStep final : public ActionStep, public ISingleton {
 public:
  Signal<int> IsAlive{this, "IsAlive", 1000};
  Signal<int> IsDead{this, "IsDead", 1001};

  void SetUpDisableSettings(bool disableBots, bool disablePlayers);
  void Reset() override;

 private:
  void Act() override;

  bool _disableBots = true;
  bool _disablePlayers = true;
};

// Base of steps that change the HUD by one or two booleans.
class DisplayStep : public ActionStep, public IClientServerIsolated {
 public:
  void SetData(TutorialMatchScenarioManager& manager, bool first, bool second = false);

 protected:
  virtual void Apply(TutorialMatchScenarioManager& manager, bool first, bool second) = 0;

 private:
  void Act() override { Apply(*_manager, _first, _second); }

  TutorialMatchScenarioManager* _manager = nullptr;
  bool _first = false;
  bool _second = false;
};

class WeaponAvailabilityStep final : public DisplayStep {
  void Apply(TutorialMatchScenarioManager& manager, bool autoAim, bool manualAim) override;
};
class SwitchWeaponAvailabilityStep final : public DisplayStep {
  void Apply(TutorialMatchScenarioManager& manager, bool isAvailable, bool) override;
};
class PickupWeaponScenarioStep final : public DisplayStep {
  void Apply(TutorialMatchScenarioManager& manager, bool normalWeapon, bool ultWeapon) override;
};

}  // namespace kelpo
