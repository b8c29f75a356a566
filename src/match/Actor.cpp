#include "match/Actor.h"

namespace kelpo {

void Actor::Die() {
  if (IsDead) return;
  OnDie();
  IsDead = true;
}

}  // namespace kelpo
