#pragma once

#include "match/Actor.h"

namespace kelpo {

// Takes the players' kelpos until it is full.
class Collector final : public Actor {
 public:
  Property<class Match*> Match{this, "Match", Replicated};
  Property<int> CollectorInfoId{this, "CollectorInfoId", Replicated};
  Property<bool> IsBeingLoaded{this, "IsBeingLoaded", Replicated};
  Property<int> CollectedCount{this, "CollectedCount", Replicated};
  Property<bool> ForceDestroy{this, "ForceDestroy", Replicated};  // goes with the arena
  Property<bool> IsCollecting{this, "IsCollecting", Replicated};
};

}  // namespace kelpo
