#pragma once

#include "match/enemies/Enemy.h"

namespace kelpo {

// Doesn't turn to its target to attack. If it kills a player while striking back, the participant who hit it
// gets the credit.
class FatEnemy final : public Enemy {
 public:
  Profile* KillAssistTriggeredBy() const override;

 protected:
  void PerformAttack() override;
};

}  // namespace kelpo
