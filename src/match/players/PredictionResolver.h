#pragma once

#include "entities/Interfaces.h"
#include "entities/Property.h"

namespace kelpo {

// Compares what a client predicted with what the server says of the same frame.
template <typename TState>
class PredictionResolver final : public Entity, public ISubEntity {};

}  // namespace kelpo
