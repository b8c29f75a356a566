#include "match/effects/StatusEffectHolder.h"

#include <stdexcept>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "entities/Container.h"

namespace kelpo {

StatusEffectBase* StatusEffectHolder::Find(StatusEffectType type) const {
  StatusEffectBase* effect = nullptr;
  if (StatusEffects != nullptr) StatusEffects->TryGetValue(type, effect);
  return effect;
}

int StatusEffectHolder::ExtraAggressiveEnemies() const {
  if (!IsActive(StatusEffectType::Bait)) return 0;
  return BaseDataFacade::Instance().CommonSettings->BaitPerk->ExtraAggressiveEnemies;
}

int StatusEffectHolder::ExtraPassiveEnemies() const {
  if (!IsActive(StatusEffectType::Bait)) return 0;
  return BaseDataFacade::Instance().CommonSettings->BaitPerk->ExtraPassiveEnemies;
}

void StatusEffectHolder::ApplyStatusEffect(Player&, StatusEffectType, int,
                                           const std::function<void(StatusEffectBase&)>&) {
  throw std::logic_error("StatusEffectHolder::ApplyStatusEffect isn't built yet");
}

void StatusEffectHolder::ClearAllEffects() {
  if (StatusEffects == nullptr) return;
  std::vector<StatusEffectBase*> effects;
  for (StatusEffectBase* effect : *StatusEffects) effects.push_back(effect);
  for (StatusEffectBase* effect : effects) Destroy(effect);
}

}  // namespace kelpo
