#pragma once

namespace kelpo {

// Makes the steps, their goals and the bots known to match worlds.
void RegisterScenarioTypes();

}  // namespace kelpo
