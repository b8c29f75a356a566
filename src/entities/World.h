#pragma once

#include "entities/Container.h"
#include "entities/Dispatcher.h"
#include "entities/Domain.h"
#include "entities/LoopProvider.h"

namespace kelpo {

// One match world: its clock, its events, its makings and its inhabitants. Two of them know nothing of each
// other. Used by one thread at a time; others post to the clock.
class World {
 public:
  explicit World(int playerId)
      : Dispatcher(LoopProvider), Container(Domain, Dispatcher), Domain(Container, Dispatcher, playerId) {}

  class LoopProvider LoopProvider;
  class Dispatcher Dispatcher;
  class Container Container;
  class Domain Domain;
};

}  // namespace kelpo
