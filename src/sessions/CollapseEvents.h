#pragma once

#include <vector>

#include "entities/NetEvents.h"

namespace kelpo {

// Removes the events that the other side doesn't need or doesn't know. Also merges successive changes of the
// same vector into the last one, so that a moving actor costs only one change per tick.
void CollapseEvents(std::vector<AnyNetEvent>& events);

}  // namespace kelpo
