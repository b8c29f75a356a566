#pragma once

namespace kelpo {

// Lets templates use the engine's components. To be called once, before the first template is read.
void RegisterEngineComponents();

}  // namespace kelpo
