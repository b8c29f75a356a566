#include "match/effects/StatusEffectHolder.h"

#include <stdexcept>

#include "definitions/BaseDataFacade.h"
#include "definitions/CommonSettings.h"
#include "entities/Container.h"
#include "foundation/Mathf.h"
#include "match/effects/FlamethrowerBurningStatusEffect.h"
#include "match/players/Player.h"
#include "match/players/Profile.h"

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

void StatusEffectHolder::ApplyStatusEffect(Player& owner, StatusEffectType type, int durationMs,
                                           const std::function<void(StatusEffectBase&)>& initializer) {
  if (const auto* player = dynamic_cast<const Player*>(Actor()))
    durationMs = Mathf::ToInt(float(durationMs) * player->Profile->OthersPerkDuration());

  StatusEffectBase* effect = Find(type);
  const bool isNew = effect == nullptr;
  if (isNew) effect = &CreateStatusEffect(type);
  effect->OwnerProfile = owner.Profile;
  effect->Target = Actor;
  effect->DurationMs = durationMs;
  if (isNew) StatusEffects->Add(type, effect);
  if (initializer) initializer(*effect);
  effect->Apply();
}

StatusEffectBase& StatusEffectHolder::CreateStatusEffect(StatusEffectType type) const {
  switch (type) {
    case StatusEffectType::Bait:
      return Create<BaitStatusEffect>();
    case StatusEffectType::FlamethrowerBurning:
      return Create<FlamethrowerBurningStatusEffect>();
    case StatusEffectType::Freeze:
      return Create<FreezeStatusEffect>();
    case StatusEffectType::Ink:
      return Create<InkStatusEffect>();
    case StatusEffectType::Shield:
      return Create<ShieldStatusEffect>();
    case StatusEffectType::Stun:
      return Create<StunStatusEffect>();
  }
  throw std::invalid_argument("Unknown status effect type " + std::to_string(int(type)));
}

void StatusEffectHolder::ClearAllEffects() {
  if (StatusEffects == nullptr) return;
  for (StatusEffectBase* effect : *StatusEffects) Destroy(effect);
}

}  // namespace kelpo
