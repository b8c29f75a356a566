#pragma once

namespace kelpo {

// Registers all classes of a match. Call this before creating the first match world.
void RegisterMatchTypes();

}  // namespace kelpo
