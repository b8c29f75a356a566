#include "match/perks/BaitPerk.h"

#include <algorithm>

#include "match/effects/StatusEffectHolder.h"
#include "match/players/Player.h"

namespace kelpo {

void BaitPerk::Apply(Player& applier, Vector2 target) {
  const std::vector<Player*> players = FindOtherPlayers(applier, target);
  const auto nearest = std::ranges::min_element(
      players, {}, [&](const Player* player) { return Vector2::Distance(player->ServerPosition(), target); });
  if (nearest == players.end()) return;
  (*nearest)->StatusEffectHolder->ApplyStatusEffect(applier, StatusEffectType::Bait, Duration());
  (*nearest)->ReaggrEnemiesWithinAggressionRadius();
}

}  // namespace kelpo
