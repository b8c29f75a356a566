#include "match/effects/FlamethrowerBurningStatusEffect.h"

#include "match/enemies/Enemy.h"
#include "match/players/Profile.h"

namespace kelpo {
namespace {

constexpr const char* BurningTimerName = "BurningTimer";

}  // namespace

void FlamethrowerBurningStatusEffect::Apply() {
  NamedTimers->Start(BurningTimerName);
  StatusEffectBase::Apply();  // an effect without a duration ends here
}

void FlamethrowerBurningStatusEffect::Step() {
  auto* const enemy = dynamic_cast<Enemy*>(Target());
  if (enemy == nullptr || !NamedTimers->IsFinished(BurningTimerName, DamageDelayMs)) return;
  enemy->HitBy(OwnerProfile, Damage, false);
  NamedTimers->Start(BurningTimerName);
}

}  // namespace kelpo
