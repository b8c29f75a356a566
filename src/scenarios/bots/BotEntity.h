#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

class BotEntity final : public Entity, public ISubEntity {
 public:
  Property<class Player*> Player{this, "Player", Replicated};
  Property<class NamedTimers*> NamedTimers{this, "NamedTimers", Replicated};
  Property<class NavAspect*> NavAspect{this, "NavAspect", Replicated};
};

class BotStarter final : public Entity {
 public:
  Property<class Match*> Match{this, "Match", Replicated};
};

}  // namespace kelpo
