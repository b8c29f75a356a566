#include <fmt/format.h>

#include "definitions/Configuration.h"
#include "foundation/Vector2Extention.h"
#include "match/NamedTimers.h"
#include "match/PhysicsHelpers.h"
#include "match/SharedBodyAspect.h"
#include "match/enemies/BlackEnemy.h"
#include "match/enemies/FatEnemy.h"
#include "match/level/Obstacle.h"
#include "match/perks/PerkBase.h"
#include "match/players/Input.h"
#include "match/players/Profile.h"
#include "match/weapons/BaseWeapon.h"
#include "scenarios/bots/BotEntity.h"

// The part of BotEntity that fights.
namespace kelpo {
namespace {

TimeSpan Seconds(float seconds) { return std::chrono::milliseconds(Mathf::ToInt(seconds * 1000)); }

}  // namespace

// Uses the ultimate weapon against many enemies or a strong one.
void BotEntity::SelectWeapon() {
  const BaseWeapon* ultimate = UltimateWeapon();
  bool isWorthIt = false;
  if (ultimate != nullptr && ultimate->Ammo >= 1) {
    const Enemy* nearest = _moveStrategy->GetNearest<Enemy>();
    const bool isStrong = dynamic_cast<const BlackEnemy*>(nearest) != nullptr ||
                          dynamic_cast<const FatEnemy*>(nearest) != nullptr;
    isWorthIt = (_parameters.ShootSkillsWithUlti && isStrong) ||
                _moveStrategy->GetEnemiesCountInRange(_parameters.EnemiesRangeToUseUlti) >=
                    _parameters.EnemiesCountToUseUlti;
  }
  Controls().CurrentWeapon = isWorthIt ? BotParameters::UltWeaponSlot : BotParameters::NornalWeaponSlot;
}

void BotEntity::PerkUse() {
  const kelpo::Player* target =
      _moveStrategy->GetNearest<kelpo::Player>([this](const kelpo::Player& it) { return &it != Player(); });
  if (target == nullptr) return;
  const float distance = _moveStrategy->GetDistance(target->ServerPosition());
  if (distance > _parameters.PerkUseRange) return;
  std::vector<std::uint8_t> usable;
  const auto& perks = *Owner().Perks;
  for (int i = 0; i < perks.Count(); ++i) {
    if (!perks[i]->IsReloading() && distance <= perks[i]->Distance()) usable.push_back(std::uint8_t(i));
  }
  if (usable.empty() || !NamedTimers->Cooldown("PERK", _parameters.PerkCooldown * 1000)) return;
  if (BotRandom(*Rnd).Probable(_parameters.PerkProbability))
    Controls().ApplyPerk.Call({Rnd->GetAny(usable), target->ServerPosition()});
}

// Shoots for some time, then pauses for some time.
void BotEntity::Shoot() {
  Input& input = Controls();
  const TimeSpan tick = std::chrono::milliseconds(GlobalConfiguration::Shared().FpsDelta());
  _timeSinceLastShot += tick;
  if (_timeSinceLastShot < Seconds(_parameters.WeaponShotFrequency)) {
    input.IsManualAiming = false;
    input.DirectionAxis = input.WalkAxis;
    return;
  }

  const BaseWeapon* weapon = Player->CurrentWeapon();
  const float range = weapon == nullptr ? 0 : weapon->Range();
  const Enemy* target = _moveStrategy->GetNearest<Enemy>([&](const Enemy& enemy) {
    return _moveStrategy->GetDistance(enemy.Position) < range && HasNoObstaclesOnPathToPlayer(enemy);
  });
  input.IsManualAiming = target != nullptr;
  if (target == nullptr) {
    _shootingTime = {};
    return;
  }
  const Vector2 direction = (target->Position() - Player->Position()).Normalized();
  // With a new scatter in each tick, the player would tremble.
  if (NamedTimers->Cooldown("SCATTER", 500))
    _scatter = BotRandom(*Rnd).Probable(_parameters.WeaponScatterChance) ? CalculateShootScatter() : 0;
  input.DirectionAxis = Vector2Extention::Rotate(direction, _scatter);
  _shootingTime += tick;
  if (_shootingTime > Seconds(_parameters.ShootingTimeMax)) _timeSinceLastShot = _shootingTime = {};
}

float BotEntity::CalculateShootScatter() const {
  const float draw = Rnd->Value();
  const float angle = (_parameters.WeaponShotScatterMax - _parameters.WeaponShotScatterMin) * draw +
                      _parameters.WeaponShotScatterMin;
  return draw > 0.5f ? angle : -angle;
}

bool BotEntity::HasNoObstaclesOnPathToPlayer(const Actor& target) const {
  const auto* body = Player->SharedBodyAspect();
  if (body == nullptr || body->BodyClient == nullptr) return true;
  const auto crossed = SimpleRaycast(*body->World, _moveStrategy->Position(), target.Position);
  return std::ranges::none_of(crossed, [](const QuibBody* it) { return BelongsTo<Obstacle>(*it); });
}

}  // namespace kelpo
