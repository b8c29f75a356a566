#include "presentation/enemies/EnemyStrike.h"

#include <algorithm>
#include <utility>

#include "definitions/EnemySettings.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/players/Player.h"
#include "presentation/enemies/EnemyView.h"

namespace kelpo {

bool EnemyStrike::IsShown() const {
  return _view.Model->TargetPlayer != nullptr && _body.Plays(_view.Animations().Attack, 1);
}

bool EnemyStrike::IsPending() const {
  if (!IsShown()) return false;
  const Figure::Entry attack = _body.GetCurrent(1);
  return attack->Time < _view.Kind->EnemyViewDef().HitDelayRatio * attack->Duration();
}

// A frozen or stunned enemy hurts as soon as it can act again, if it was about to. Until then, its strike
// also waits in the picture.
void EnemyStrike::Update() {
  constexpr float Due = 0.67f;  // about when the strike comes
  const Enemy& enemy = *_view.Model;
  const bool isStopped = enemy.CannotAct() && enemy.State != EnemyState::Dying;
  const bool isFrozen = enemy.StatusEffectHolder->IsActive(StatusEffectType::Freeze);
  const bool threatens = SparksProgress() > Due && SparksProgress() < 1;
  _body.Pause(isStopped && (isFrozen || IsPending()));
  _ground.Pause(isStopped && (threatens || IsPending()));
  _ground.Owner().Transform().LocalPosition = _body.Owner().Transform().LocalPosition();
}

void EnemyStrike::Begin() {
  const String& attack = _view.Animations().Attack;
  const float atMost = static_cast<float>(_view.Model->AttackDelay()) / 1000;
  _body.PlayOnce(attack, 1, atMost);
  ShowReach(attack, atMost);
}

// Plays the animation on the ground, as large as the enemy's range.
void EnemyStrike::ShowReach(std::string_view animation, float atMost) {
  if (!_ground.IsDressed()) return;
  const Enemy& enemy = *_view.Model;
  const float radius = _view.Kind->EnemyViewDef().AoeEffectRadius;
  const float size = radius > 0 ? (enemy.Range() + enemy.Radius() + Player::Radius) / radius : 1;
  _ground.Owner().Transform().LocalScale = {size, size, 1};
  _ground.Owner().SetActive(true);
  _ground.PlayOnce(animation, 1, atMost, false);
}

// Some kinds strike back a moment after they have lost health, also when they burn. Sparks on the ground show
// whom that will hurt. Further hits put it off, so the sparks start again.
void EnemyStrike::ShowStrikeBack(float health) {
  const EnemySubType& kind = *_view.Kind;
  const bool isHurt = health < std::exchange(_health, health) && health > 0;
  if (!kind.AttackOnHit || !isHurt || IsPending() || SparksProgress() < 0.5f) return;
  ShowReach(_view.Animations().Damage, static_cast<float>(kind.AttackOnHitDelayMs + 250) / 1000);
}

// Returns how much of the sparks has been shown, from 0 to 1. Without sparks, that's 1.
float EnemyStrike::SparksProgress() const {
  if (!_ground.Plays(_view.Animations().Damage, 1)) return 1;
  const Figure::Entry sparks = _ground.GetCurrent(1);
  return std::min(sparks->Time / sparks->Duration(), 1.0f);
}

// If the enemy can act again and was about to strike, that hurts now: the picture skips to it.
void EnemyStrike::Finish() {
  if (_view.Model->CannotAct() || !IsPending()) return;
  for (const Figure* it : {&_body, &_ground}) {
    const Figure::Entry strike = it->GetCurrent(1);
    if (strike != nullptr) strike->Time = _view.Kind->EnemyViewDef().HitDelayRatio * strike->Duration();
  }
}

// Doesn't wait for the enemy's death: if the bat has thrown it, it dies only where it lands.
void EnemyStrike::Cancel() {
  _body.Stop(1, 0.1f);
  _ground.Owner().SetActive(false);
}

}  // namespace kelpo
