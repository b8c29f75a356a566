#pragma once

#include <limits>

#include "entities/Interfaces.h"
#include "foundation/TimeSpan.h"
#include "foundation/Vector2.h"
#include "scenarios/steps/BaseScenarioStep.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {

// What a script waits for. A player may be ahead of it: whatever already is as it should be counts, too.

class PlayerAtPositionScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  void SetPlayerTargetPosition(Vector2 targetPosition, float tolerance);

 private:
  bool Condition() const override;

  Vector2 _targetPosition;
  float _tolerance = 0;
};

class CollectorAtDistanceScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  void SetupTargetDistance(float targetDistance) { _targetDistance = targetDistance; }

 private:
  bool Condition() const override;

  float _targetDistance = std::numeric_limits<float>::max();
};

class EnemyAgredScenarioGoal final : public BaseScenarioGoal {
 public:
  void SetupTargetDistance(float targetDistance) { _targetDistance = targetDistance; }

 private:
  bool Condition() const override;

  float _targetDistance = std::numeric_limits<float>::max();
};

// So many handed over since the match began.
class KelposCollectedScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  void SetMaxKelposToCount(int maxKelposCount);

 private:
  bool Condition() const override;

  int _maxKelposCount = 0;
};

class KelposPickedUpScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  void SetMaxKelposToCount(int maxKelposCount);
  void Start() override;
  void Step() override;

 private:
  int CountCarried() const;
  bool Condition() const override { return _kelposCount >= _maxKelposCount; }

  int _maxKelposCount = 0;
  int _kelposCount = 0;
  int _lastCarried = 0;
};

// So many, or all that there are.
class EnemyKilledScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  // The ultimate weapons may be kept full meanwhile.
  void SetMaxKillsToCount(int killsToCount, bool restoreUltBullets);
  void Start() override;
  void Step() override;

 private:
  int CountKills() const;
  bool Condition() const override;

  int _killsToCount = 0;
  int _killsBefore = 0;
  bool _restoreUltBullets = false;
};

class ZombiesQuantityGoalStep final : public BaseScenarioGoal, public IClientServerIsolated {
 private:
  bool Condition() const override;
};

// Goes by the clock of the match.
class DelayScenarioStep : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  Property<class TimersService*> TimersService{this, "TimersService"};

  void SetupTargetDelay(float seconds) { _delay = seconds; }
  void Start() override;

 protected:
  bool Condition() const override;

 private:
  float _delay = 0;
  TimeSpan _started{};
};

// Until a player begins to aim, or ends it, but no longer than so many milliseconds.
class AttackOrTimeGoal final : public DelayScenarioStep {
 public:
  void SetData(float periodMax) { SetupTargetDelay(periodMax / 1000); }
  void Start() override;

 private:
  bool IsAiming() const;
  bool Condition() const override { return IsAiming() != _wasAiming || DelayScenarioStep::Condition(); }

  bool _wasAiming = false;
};

// Lets a finger point at a control until a player uses it.
class ControlGoal : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  void SetData(TutorialMatchScenarioManager& manager, const TutorialFingerSettings& finger);
  void Start() override;
  void Step() override;

 protected:
  TutorialMatchScenarioManager& Manager() const { return *_manager; }
  virtual bool IsUsedBy(const Player& player) const = 0;
  virtual void OnUsed() {}

 private:
  bool Condition() const override;

  TutorialMatchScenarioManager* _manager = nullptr;
  TutorialFingerSettings _finger;
};

class MovementStickStep final : public ControlGoal {
 private:
  bool IsUsedBy(const Player& player) const override;
  void OnUsed() override { Manager().InitMainHUDRequest.Call(); }
};

class ManualAttackStickStep final : public ControlGoal {
 private:
  bool IsUsedBy(const Player& player) const override;
};

class AutoAttackStickStep final : public ControlGoal {
 private:
  bool IsUsedBy(const Player& player) const override;
};

class SwitchWeaponStickStepGoal final : public ControlGoal {
 public:
  void Start() override;

 private:
  bool IsUsedBy(const Player& player) const override;
};

// A perk has to be cast near a point. Perks are ready at once meanwhile, and take long afterwards.
class PerkStickUsageGoal final : public ControlGoal, public IListener {
 public:
  void SetTarget(Vector2 targetPosition, float radius);
  void Start() override;
  void Rules(ListenerContext& context) override;

 private:
  bool IsUsedBy(const Player&) const override { return _isUsed; }
  void OnUsed() override { ChangeCooldown(60'000, false); }
  void ChangeCooldown(float ms, bool reset) const;

  Vector2 _targetPosition;
  float _radius = 0;
  bool _isUsed = false;  // a cast may be over before the next tick
};

}  // namespace kelpo
