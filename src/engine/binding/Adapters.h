#pragma once

#include <functional>
#include <string_view>

#include "foundation/Value.h"

namespace kelpo {

// Converts a value on its way between a view model and a widget.
using Adapter = std::function<Value(const Value&)>;

// Returns the adapter with this name and options, as written in a template: "BoolToString on off".
// Adapters.cpp has the list. An empty text gives an adapter that changes nothing. Throws for an unknown name.
Adapter MakeAdapter(std::string_view text);

}  // namespace kelpo
