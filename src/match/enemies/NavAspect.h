#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

class PathWorld;

// How an actor takes part in path finding: it walks, or it stands in the way.
class NavAspect final : public Entity, public ISubEntity {
 public:
  Service<class PathWorld> PathWorld{this, "PathWorld"};
};

}  // namespace kelpo
