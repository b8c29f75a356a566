#include "match/enemies/FatEnemy.h"

#include "match/players/Profile.h"

namespace kelpo {

Profile* FatEnemy::KillAssistTriggeredBy() const { return HittedBy; }

void FatEnemy::PerformAttack() { StartAttack(); }

}  // namespace kelpo
