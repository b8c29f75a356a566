#pragma once

#include <limits>

#include "entities/Interfaces.h"
#include "foundation/TimeSpan.h"
#include "foundation/Vector2.h"
#include "scenarios/steps/BaseScenarioStep.h"
#include "scenarios/tutorial/TutorialMatchScenarioManager.h"

namespace kelpo {

// The goals that a script waits for. Nearly all check the current state and not events, since a player may
// have reached a goal before the script waits for it.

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

// Waits until this number of kelpos has been delivered since the start of the match.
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

// Waits until this number of enemies has been killed, or none is left.
class EnemyKilledScenarioGoal final : public BaseScenarioGoal, public IClientServerIsolated {
 public:
  // With `restoreUltBullets`, ultimate weapons stay full while players hold them.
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

// Waits for some time on the match's clock.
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

// Waits until a player starts or stops aiming, but at most `periodMax` milliseconds.
class AttackOrTimeGoal final : public DelayScenarioStep {
 public:
  void SetData(float periodMax) { SetupTargetDelay(periodMax / 1000); }
  void Start() override;

 private:
  bool IsAiming() const;
  bool Condition() const override { return IsAiming() != _wasAiming || DelayScenarioStep::Condition(); }

  bool _wasAiming = false;
};

// Shows a finger that points at a control, until a player uses the control.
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

// Waits until a perk is cast near a point, but not for players without perks. Until then, perks have almost
// no cooldown; afterwards they have a long one.
class PerkStickUsageGoal final : public ControlGoal, public IListener {
 public:
  void SetTarget(Vector2 targetPosition, float radius);
  void Start() override;
  void Rules(ListenerContext& context) override;

 private:
  bool IsUsedBy(const Player& player) const override;
  void OnUsed() override { ChangeCooldown(60'000, false); }
  void ChangeCooldown(float ms, bool reset) const;

  Vector2 _targetPosition;
  float _radius = 0;
  bool _isUsed = false;  // stored, as a cast can be over before the next tick
};

}  // namespace kelpo
