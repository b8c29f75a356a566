#pragma once

#include "entities/Container.h"
#include "entities/Dispatcher.h"
#include "entities/Domain.h"
#include "entities/LoopProvider.h"

namespace kelpo {

// One match world: its clock, its events and its entities. Worlds are independent of each other. Only one
// thread at a time may use a world; others call LoopProvider::Post.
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
