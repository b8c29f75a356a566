#include "match/weapons/ShotEffectAspect.h"

namespace kelpo {

void ShotEffectAspect::UpdateActiveEffects(int shotsMade) {
  for (ShotEffect* effect : std::initializer_list<ShotEffect*>{IncreasedDamage, SaveAmmo})
    effect->IsActive = effect->ShotNumber > 0 && (shotsMade + 1) % effect->ShotNumber == 0;
}

}  // namespace kelpo
