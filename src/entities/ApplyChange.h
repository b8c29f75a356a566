#pragma once

#include "entities/NetEvents.h"

namespace kelpo {

// Applies a change that was received from the other side to the same entity here.
void ApplyChange(const FieldChangedNetEvent& event);
void ApplyChange(const CollectionItemNetEvent& event);
void ApplyChange(const CollectionSimpleNetEvent& event);
void ApplyChange(const SignalNetEvent& event);

}  // namespace kelpo
