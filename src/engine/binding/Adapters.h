#pragma once

#include <functional>
#include <string_view>

#include "foundation/Value.h"

namespace kelpo {

// Changes a value on its way between a view model and a widget.
using Adapter = std::function<Value(const Value&)>;

// By its name, with options behind it, as it stands in a template: "BoolToString on off". Adapters.cpp has
// the list of all. An empty text means that the value stays as it is.
Adapter MakeAdapter(std::string_view text);

}  // namespace kelpo
