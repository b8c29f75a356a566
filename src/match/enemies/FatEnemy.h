#pragma once

#include "match/enemies/Enemy.h"

namespace kelpo {

// Hits all around, and strikes back.
class FatEnemy final : public Enemy {
 public:
  Profile* KillAssistTriggeredBy() const override;

 protected:
  void PerformAttack() override;
};

}  // namespace kelpo
