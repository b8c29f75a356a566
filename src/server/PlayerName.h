#pragma once

#include "protocol/Nullable.h"

namespace kelpo {

// Returns the name without what keyboards add: those of phones a blank after each word, Japanese ones a wide
// blank, and all of them an invisible variation selector to some emoji.
String TrimName(const String& name);

// Invisible characters aren't allowed: two players could look the same, or a name could look empty.
bool IsValidName(const String& name);

}  // namespace kelpo
