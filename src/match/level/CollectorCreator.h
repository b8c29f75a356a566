#pragma once

#include "entities/Property.h"

namespace kelpo {

struct CollectorInfo;

// Decides when and where collectors stand.
class CollectorCreator final : public Entity {
 public:
  Property<class Match*> Match{this, "Match"};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers"};
  Service<class Rnd> Rnd{this, "Rnd"};

  void AddCollectorToSpawn(const CollectorInfo& info, int delayMs);
};

}  // namespace kelpo
