#pragma once

#include <vector>

#include "entities/NetEvents.h"

namespace kelpo {

// Takes out what the other side needn't or can't be told, and of several changes of one vector in a row all
// but the last: a moving actor costs one change a tick.
void CollapseEvents(std::vector<AnyNetEvent>& events);

}  // namespace kelpo
