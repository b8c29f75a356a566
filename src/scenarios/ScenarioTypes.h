#pragma once

namespace kelpo {

void RegisterScenarioTypes();

}  // namespace kelpo
