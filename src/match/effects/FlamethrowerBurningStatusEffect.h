#pragma once

#include "match/NamedTimers.h"
#include "match/effects/StatusEffectBase.h"

namespace kelpo {

// Damages an enemy at regular intervals. Doesn't damage players.
class FlamethrowerBurningStatusEffect final : public StatusEffectBase, public ISteppable {
 public:
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Property<float> Damage{this, "Damage"};
  Property<int> DamageDelayMs{this, "DamageDelayMs"};

  StatusEffectType Type() const override { return StatusEffectType::FlamethrowerBurning; }
  void Apply() override;
  void Step() override;
};

}  // namespace kelpo
