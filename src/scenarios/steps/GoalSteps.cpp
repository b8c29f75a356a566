#include "scenarios/steps/GoalSteps.h"

#include <algorithm>

#include "entities/Container.h"
#include "entities/ListenerContext.h"
#include "match/Timer.h"
#include "match/enemies/Enemy.h"
#include "match/level/Collector.h"
#include "match/players/Input.h"
#include "match/players/Player.h"
#include "match/players/PlayerScores.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"

namespace kelpo {
namespace {

float DistanceTo(Vector2 point, const Player& player) {
  return Mathf::Max(Vector2::Distance(player.Position, point) - Player::Radius, 0.0f);
}

bool IsAnyNear(const auto& actors, const std::vector<Player*>& players, float distance) {
  return std::ranges::any_of(actors, [&](const Actor* actor) {
    return std::ranges::any_of(
        players, [&](const Player* player) { return DistanceTo(actor->Position, *player) <= distance; });
  });
}

bool IsAnyAlive(const std::vector<Enemy*>& enemies) {
  return std::ranges::any_of(enemies, [](const Enemy* enemy) {
    return !enemy->IsDead && enemy->State != EnemyState::Dying;  // even if it is disabled
  });
}

}  // namespace

void PlayerAtPositionScenarioGoal::SetPlayerTargetPosition(Vector2 targetPosition, float tolerance) {
  _targetPosition = targetPosition;
  _tolerance = tolerance;
}

bool PlayerAtPositionScenarioGoal::Condition() const {
  return std::ranges::any_of(FindHumans(), [this](const Player* player) {
    return DistanceTo(_targetPosition, *player) < _tolerance;
  });
}

bool CollectorAtDistanceScenarioGoal::Condition() const {
  return IsAnyNear(GetAll<Collector>(), FindHumans(), _targetDistance);
}

bool EnemyAgredScenarioGoal::Condition() const {
  return IsAnyNear(GetAll<Enemy>(), FindHumans(), _targetDistance);
}

void KelposCollectedScenarioGoal::SetMaxKelposToCount(int maxKelposCount) {
  CheckIsNotRunning("kelpos max count");
  _maxKelposCount = maxKelposCount;
}

bool KelposCollectedScenarioGoal::Condition() const {
  int count = 0;
  for (const Player* player : GetAll<Player>()) count += player->Profile->Results->TransferredKelpos;
  return count >= _maxKelposCount;
}

void KelposPickedUpScenarioGoal::SetMaxKelposToCount(int maxKelposCount) {
  CheckIsNotRunning("kelpos max count");
  _maxKelposCount = maxKelposCount;
}

void KelposPickedUpScenarioGoal::Start() {
  BaseScenarioGoal::Start();
  _kelposCount = 0;
  _lastCarried = CountCarried();
}

void KelposPickedUpScenarioGoal::Step() {
  const int carried = CountCarried();
  _kelposCount += std::max(carried - std::exchange(_lastCarried, carried), 0);
  BaseScenarioGoal::Step();
}

int KelposPickedUpScenarioGoal::CountCarried() const {
  int count = 0;
  for (const Player* player : GetAll<Player>()) count += player->Kelpos;
  return count;
}

void EnemyKilledScenarioGoal::SetMaxKillsToCount(int killsToCount, bool restoreUltBullets) {
  CheckIsNotRunning("enemies kills max count");
  _killsToCount = killsToCount;
  _restoreUltBullets = restoreUltBullets;
}

void EnemyKilledScenarioGoal::Start() {
  BaseScenarioGoal::Start();
  _killsBefore = CountKills();
}

void EnemyKilledScenarioGoal::Step() {
  if (_restoreUltBullets && CurrentStep == ScenarioStepState::InProgress) {
    for (const Player* player : GetAll<Player>()) {
      BaseWeapon* const weapon = player->GetUltimateWeapon();
      if (weapon != nullptr && weapon->IsCurrent()) weapon->Refill(weapon->MaxAmmo());
    }
  }
  BaseScenarioGoal::Step();
}

int EnemyKilledScenarioGoal::CountKills() const {
  int count = 0;
  for (const Player* player : GetAll<Player>()) count += player->Profile->Results->ZombiesKilled;
  return count;
}

bool EnemyKilledScenarioGoal::Condition() const {
  return CountKills() - _killsBefore >= _killsToCount || !IsAnyAlive(GetAll<Enemy>());
}

bool ZombiesQuantityGoalStep::Condition() const { return !IsAnyAlive(GetAll<Enemy>()); }

void DelayScenarioStep::Start() {
  BaseScenarioGoal::Start();
  _started = TimersService->GameNow;
}

bool DelayScenarioStep::Condition() const {
  return std::chrono::duration<float>(TimersService->GameNow() - _started).count() > _delay;
}

void AttackOrTimeGoal::Start() {
  DelayScenarioStep::Start();
  _wasAiming = IsAiming();
}

bool AttackOrTimeGoal::IsAiming() const {
  return std::ranges::any_of(FindHumans(), [](const Player* player) { return player->IsUsingWeapon(); });
}

void ControlGoal::SetData(TutorialMatchScenarioManager& manager, const TutorialFingerSettings& finger) {
  _manager = &manager;
  _finger = finger;
}

void ControlGoal::Start() {
  BaseScenarioGoal::Start();
  _manager->ShowFinger(_finger);
}

void ControlGoal::Step() {
  if (CurrentStep != ScenarioStepState::InProgress || !Condition()) return;
  _manager->HideFinger();
  OnUsed();
  Finish();
}

bool ControlGoal::Condition() const {
  return std::ranges::any_of(FindHumans(), [this](const Player* player) { return IsUsedBy(*player); });
}

// Walking back to where the player has come from doesn't count.
bool MovementStickStep::IsUsedBy(const Player& player) const {
  return player.InputWalkAxis().x > 0 || player.InputWalkAxis().y > 0;
}

bool ManualAttackStickStep::IsUsedBy(const Player& player) const { return player.IsManualAiming(); }

bool AutoAttackStickStep::IsUsedBy(const Player& player) const { return player.IsAutoAiming(); }

void SwitchWeaponStickStepGoal::Start() {
  Manager().SetSwitchWeaponVisibility(true);
  ControlGoal::Start();
}

bool SwitchWeaponStickStepGoal::IsUsedBy(const Player& player) const {
  const BaseWeapon* const weapon = player.CurrentWeapon();
  return weapon != nullptr && weapon->WeaponDef().IsUltimate;
}

void PerkStickUsageGoal::SetTarget(Vector2 targetPosition, float radius) {
  _targetPosition = targetPosition;
  _radius = radius;
}

void PerkStickUsageGoal::Start() {
  _isUsed = false;
  ControlGoal::Start();
  Manager().SetPerksVisibility(false, true);
  ChangeCooldown(101, true);
}

void PerkStickUsageGoal::Rules(ListenerContext& context) {
  context.For<Player>()
      .On([](const Player& player) { return player.Profile->Input->ApplyPerk; })
      .OfRuleName("Rule_PerkStickUsageGoal_1")
      .Called([this](const auto& cast) {
        _isUsed |= Vector2::Distance(std::get<1>(cast), _targetPosition) <= _radius;
      });
}

bool PerkStickUsageGoal::IsUsedBy(const Player& player) const {
  return _isUsed || player.Profile->Perks->Count() == 0;
}

void PerkStickUsageGoal::ChangeCooldown(float ms, bool reset) const {
  Manager().SetPerksCooldown(ms, reset);
  Manager().PerksCooldownChangedSignal.Call({ms, reset});
}

}  // namespace kelpo
