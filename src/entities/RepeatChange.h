#pragma once

#include "entities/NetEvents.h"

namespace kelpo {

// Makes a change of an entity that was told by the other side happen here, too.
void RepeatChange(const FieldChangedNetEvent& event);
void RepeatChange(const CollectionItemNetEvent& event);
void RepeatChange(const CollectionSimpleNetEvent& event);
void RepeatChange(const SignalNetEvent& event);

}  // namespace kelpo
