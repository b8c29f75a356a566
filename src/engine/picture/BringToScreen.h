#pragma once

#include <string>
#include <vector>

#include "engine/stage/TemplateValue.h"
#include "foundation/Coroutine.h"

namespace kelpo {

// To be yielded by a routine that loads: brings pictures to where they are drawn from, which takes a moment
// that would be missing in the frame that shows them first. Names of other assets, and of none, are passed
// over.
YieldData BringToScreen(IAssetSource& assets, std::vector<std::string> pictures);

}  // namespace kelpo
