#include "match/effects/StatusEffectBase.h"

#include "match/players/Profile.h"

namespace kelpo {

Profile* StatusEffectBase::KillAssistTriggeredBy() const { return OwnerProfile; }

}  // namespace kelpo
