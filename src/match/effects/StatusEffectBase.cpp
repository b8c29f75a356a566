#include "match/effects/StatusEffectBase.h"

#include "entities/ListenerContext.h"
#include "match/players/Profile.h"

namespace kelpo {

void StatusEffectBase::Apply() { DestroyTimer->Start(std::chrono::milliseconds(DurationMs())); }

void StatusEffectBase::Rules(ListenerContext& context) {
  context.For(this)
      .On([](const StatusEffectBase& effect) { return effect.DestroyTimer->IsFinished(); })
      .OfRuleName("Rule_StatusEffectBase_1")
      .WhenTrue([this] { DestroySelf(); });
}

Profile* StatusEffectBase::KillAssistTriggeredBy() const { return OwnerProfile; }

}  // namespace kelpo
