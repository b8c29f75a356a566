#pragma once

namespace kelpo {

// Registers the classes of scenarios and bots, and those of the match.
void RegisterScenarioTypes();

}  // namespace kelpo
