#pragma once

#include <string>
#include <vector>

#include "engine/stage/TemplateValue.h"
#include "foundation/Coroutine.h"

namespace kelpo {

// Uploads pictures to the graphics card while something loads, so that the first frame that shows them isn't
// delayed. A coroutine yields the result to wait until all are uploaded. Ignores names of other assets.
YieldData UploadPictures(IAssetSource& assets, std::vector<std::string> pictures);

}  // namespace kelpo
