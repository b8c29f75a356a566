#pragma once

#include <string>

namespace kelpo {

// Replaces letter keys in a text by what is printed on them: "Press {Q}" becomes "Press A" with a French
// keyboard. Keyboards with other scripts also show the English letters.
std::string WithKeyLabels(std::string text);

}  // namespace kelpo
