#include "match/perks/FreezePerk.h"

#include <algorithm>

#include "match/perks/Trap.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

namespace kelpo {

void FreezePerk::Apply(Player& applier, Vector2 target) {
  ApplyStatusEffect(applier, target, StatusEffectType::Freeze);
  Trap::Spawn(*this, "FrostPuddle", target, applier.Profile, std::max(Duration(), 1));  // 0 means for ever
}

}  // namespace kelpo
