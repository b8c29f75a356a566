#pragma once

#include <string>

#include "foundation/Value.h"

namespace kelpo {

// A value as text for a log line. Numbers, texts, vectors and entities are printed themselves, "null" stands
// for none, and everything else is printed as the name of its type.
std::string TextOf(const Value& value);

}  // namespace kelpo
