#pragma once

#include <string>

#include "foundation/Value.h"

namespace kelpo {

// A value as it reads in a log line: numbers, texts, vectors and entities as themselves, "null" for none,
// everything else by the name of its type.
std::string TextOf(const Value& value);

}  // namespace kelpo
