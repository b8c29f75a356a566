#pragma once

namespace kelpo {

// Makes the classes of a match known. Comes before the first match world.
void RegisterMatchTypes();

}  // namespace kelpo
