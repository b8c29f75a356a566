#pragma once

#include "foundation/IntegerInterval.h"
#include "foundation/Polygon.h"
#include "foundation/Rect.h"
#include "protocol/Form.h"

namespace kelpo {

// Definitions carry shapes as records of plain floats.
Form Describe(TypeTag<Vector2>);
Form Describe(TypeTag<Rect>);
Form Describe(TypeTag<Polygon>);
Form Describe(TypeTag<std::vector<Vector2>>);
Form Describe(TypeTag<IntegerInterval>);

}  // namespace kelpo
