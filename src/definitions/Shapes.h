#pragma once

#include "foundation/IntegerInterval.h"
#include "foundation/Polygon.h"
#include "foundation/Rect.h"
#include "protocol/Form.h"

namespace kelpo {

// These let vectors, shapes and intervals be members of records. They are encoded as records themselves.
Form Describe(TypeTag<Vector2>);
Form Describe(TypeTag<Rect>);
Form Describe(TypeTag<Polygon>);
Form Describe(TypeTag<std::vector<Vector2>>);
Form Describe(TypeTag<IntegerInterval>);

}  // namespace kelpo
