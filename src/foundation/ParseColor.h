#pragma once

#include <optional>
#include <string_view>

#include "foundation/Color.h"

namespace kelpo {

// "#RRGGBB" or "#RRGGBBAA"; nothing for any other text.
std::optional<Color> ParseColor(std::string_view text);

}  // namespace kelpo
