#pragma once

#include <optional>
#include <span>
#include <vector>

#include "foundation/Line2.h"
#include "foundation/Rect.h"

namespace kelpo {

// Cuts axis-aligned segments against rectangles.
namespace AaSegmentHelper {

std::vector<Line2> CutInsideRectangle(std::span<const Line2> segments, const Rect& rect);
std::vector<Line2> CutOutsideRectangle(std::span<const Line2> segments, const Rect& rect);

// The side of the inner rectangle as it falls on the nearest side of the outer one.
std::optional<Line2> GetProjectionOnClosestOutsideEdgeIfInside(const Rect& inner, const Rect& outer);

}  // namespace AaSegmentHelper
}  // namespace kelpo
