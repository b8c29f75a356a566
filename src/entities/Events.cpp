#include "entities/Events.h"

#include "entities/Node.h"

namespace kelpo {

Entity& RuleEvent::Subject() const { return *Rule.Node.Entity; }

}  // namespace kelpo
