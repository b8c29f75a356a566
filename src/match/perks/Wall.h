#pragma once

#include "match/Actor.h"

namespace kelpo {

// A ring that nobody passes.
class Wall final : public Actor {
 public:
  Property<class Timer*> Timer{this, "Timer", Replicated};  // of its life
  Property<float> Radius{this, "Radius", Replicated};
  Property<class Profile*> CreatorProfile{this, "CreatorProfile", Replicated};
};

}  // namespace kelpo
