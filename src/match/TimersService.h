#pragma once

#include "entities/Interfaces.h"
#include "entities/LoopProvider.h"
#include "entities/Property.h"
#include "match/StepInterfaces.h"

namespace kelpo {

// The clock of a match. It runs on the server and is replicated to the clients.
class TimersService final : public Entity, public ISingleton, public ISteppable {
 public:
  Service<class LoopProvider> LoopProvider{this, "LoopProvider"};
  Property<TimeSpan> GameNow{this, "GameNow", Replicated};

  void Step() override { GameNow = LoopProvider->GameNow; }
};

}  // namespace kelpo
