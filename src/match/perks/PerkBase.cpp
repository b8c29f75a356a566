#include "match/perks/PerkBase.h"

#include "definitions/BaseDataFacade.h"
#include "entities/Container.h"
#include "match/effects/StatusEffectHolder.h"
#include "match/enemies/Enemy.h"
#include "match/players/Player.h"

namespace kelpo {

std::map<std::string, const TypeDescriptor*> PerkBase::Classes() {
  std::map<std::string, const TypeDescriptor*> classes;
  for (const TypeDescriptor* type : Types().GetAllDerivedFrom(TypeOf<PerkBase>())) {
    const std::string_view name = type->Name();
    classes.emplace(name.substr(0, name.rfind("Perk")), type);
  }
  return classes;
}

const struct PerkDef& PerkBase::PerkDef() const { return BaseDataFacade::Instance().PerkDefs[PerkDefId]; }

void PerkBase::SetCooldown(int ms, bool isReady) {
  _cooldownOverride = ms;
  if (isReady) {
    CooldownTimer->Stop();
  } else {
    Reload();
  }
}

void PerkBase::ApplyStatusEffect(Player& applier, Vector2 target, StatusEffectType type) const {
  const auto apply = [&](auto& actor) {
    actor.StatusEffectHolder->ApplyStatusEffect(applier, type, Duration());
  };
  const PerkTarget targets = PerkDef().Target;
  if (targets == PerkTarget::Self) apply(applier);
  if (targets == PerkTarget::Players || targets == PerkTarget::EnemiesAndPlayers) {
    for (Player* player : FindOtherPlayers(applier, target)) apply(*player);
  }
  if (targets == PerkTarget::Enemies || targets == PerkTarget::EnemiesAndPlayers) {
    for (Enemy* enemy : GetAll<Enemy>()) {
      if (enemy->CanReceiveDamage() && Vector2::Distance(enemy->Position, target) < Radius()) apply(*enemy);
    }
  }
}

std::vector<Player*> PerkBase::FindOtherPlayers(const Player& applier, Vector2 target) const {
  std::vector<Player*> players = GetAll<Player>();
  std::erase_if(players, [&](const Player* player) {
    return player == &applier || player->IsDead ||
           Vector2::Distance(player->ServerPosition(), target) >= Radius();
  });
  return players;
}

}  // namespace kelpo
