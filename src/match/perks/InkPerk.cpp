#include "match/perks/InkPerk.h"

namespace kelpo {

void InkPerk::Apply(Player& applier, Vector2 target) {
  ApplyStatusEffect(applier, target, StatusEffectType::Ink);
}

}  // namespace kelpo
