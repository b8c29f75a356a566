#pragma once

#include "match/enemies/Enemy.h"

namespace kelpo {

// Explodes when it dies, and leaves a burning puddle.
class BlackEnemy final : public Enemy {
 public:
  Profile* KillAssistTriggeredBy() const override;

 protected:
  void OnDie() override;
};

}  // namespace kelpo
