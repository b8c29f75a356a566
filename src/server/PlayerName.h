#pragma once

#include "protocol/Nullable.h"

namespace kelpo {

// Returns the name without blanks at its ends and without variation selectors, which are invisible. Keyboards
// add both by themselves: a blank after each word, and a selector to some emoji.
String TrimName(const String& name);

// Invisible characters aren't allowed: two players could look the same, or a name could look empty.
bool IsValidName(const String& name);

}  // namespace kelpo
