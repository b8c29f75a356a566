#pragma once

#include "entities/NetEvents.h"

namespace kelpo {

// Applies a change that was received from the other side to the same entity here.
void RepeatChange(const FieldChangedNetEvent& event);
void RepeatChange(const CollectionItemNetEvent& event);
void RepeatChange(const CollectionSimpleNetEvent& event);
void RepeatChange(const SignalNetEvent& event);

}  // namespace kelpo
